import { NOTICE_STYLE } from '../../html/pictureNotice';

/** Replaces pictures with too many pixels by a notice. Drawing them would block the page for seconds. */
export function refuseHugePictures(mostPixels = Number.POSITIVE_INFINITY): void {
  const judge = ({ target }: Event) => {
    if (!(target instanceof HTMLImageElement) || target.naturalWidth * target.naturalHeight <= mostPixels)
      return;
    const notice = document.createElement('span');
    notice.style.cssText = NOTICE_STYLE;
    notice.textContent = "This image can't be shown";
    target.replaceWith(notice);
  };
  document.addEventListener('load', judge, true);
}
