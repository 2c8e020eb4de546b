/** The look of the words that stand in place of a picture. */
export const NOTICE_STYLE = [
  'display:inline-block',
  'max-width:100%',
  'box-sizing:border-box',
  'padding:10px 12px',
  'margin:4px 0',
  'border:1px dashed currentColor',
  'border-radius:8px',
  'opacity:0.55',
  'font-size:13px',
  'line-height:1.35',
].join(';');
