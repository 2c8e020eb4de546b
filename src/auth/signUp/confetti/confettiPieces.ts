/** The pieces take these colours in turn. */
export const CONFETTI_COLORS = ['#0DF189', '#7CFFC4', '#FFD84D', '#FF8FB1', '#8C9BFF', '#B98CFF'] as const;

const DRAG = 2.6;
const PULL = 900;
/** Each flight is drawn as straight lines between this many points. */
const SAMPLES = 24;
const APPEARING = 0.001;

interface ConfettiShow {
  colors: readonly string[];
  countPerSide: number;
  /** In seconds. */
  duration: number;
  width: number;
  height: number;
}

/** The flight of one piece, while the progress goes from 0 to 1. */
export interface ConfettiPiece {
  color: string;
  width: number;
  height: number;
  cornerRadius: number;
  /** The progress at which each of the values below is reached. */
  points: number[];
  x: number[];
  y: number[];
  /** Vertical scale: a turning strip looks thin from the side. */
  flip: number[];
  /** The rotation at the end, in degrees. */
  turn: number;
  fade: { points: number[]; opacity: number[] };
}

function makePiece(index: number, show: ConfettiShow, random: () => number): ConfettiPiece {
  const isLeft = index % 2 === 0;
  const startX = isLeft ? -8 : show.width + 8;
  const startY = show.height + 10;
  const angle = ((50 + 35 * random()) * Math.PI) / 180;
  const speed = (2.4 + 0.9 * random()) * show.height;
  const speedX = Math.cos(angle) * speed * (0.25 + 0.35 * random()) * (isLeft ? 1 : -1);
  const speedY = -Math.sin(angle) * speed;
  const delay = 0.15 * random();
  const wobble = { amplitude: 10 + 18 * random(), frequency: 0.6 + 0.6 * random(), phase: 6.3 * random() };
  const turn = (1.5 + 2.5 * random()) * 360 * (random() < 0.5 ? 1 : -1);
  const flip = { frequency: 1.5 + 2 * random(), phase: 2 * Math.PI * random() };
  const fadeStart = 0.8 + 0.1 * random();
  const isRound = random() < 0.3;
  const size = 8 + 4 * random();
  const width = isRound ? size : 0.75 * size;

  const points = Array.from({ length: SAMPLES + 1 }, (_, sample) => sample / SAMPLES);
  const flight = points.map((point) => {
    const time = Math.max(0, point * show.duration - delay);
    // Air resistance slows the piece until it only falls.
    const slowed = 1 - Math.exp(-DRAG * time);
    const travelled = slowed / DRAG;
    const sway = wobble.amplitude * slowed * Math.sin(wobble.phase + 2 * Math.PI * wobble.frequency * time);
    return {
      x: startX + speedX * travelled + sway,
      y: startY + speedY * travelled + (PULL / DRAG) * (time - travelled),
    };
  });
  const appearance = delay / show.duration;
  return {
    color: show.colors[index % show.colors.length] ?? 'transparent',
    width,
    height: isRound ? size : 1.6 * size,
    cornerRadius: isRound ? width / 2 : 1.5,
    points,
    x: flight.map(({ x }) => x),
    y: flight.map(({ y }) => y),
    flip: points.map((point) =>
      isRound ? 1 : Math.cos(flip.phase + 2 * Math.PI * flip.frequency * point * show.duration),
    ),
    turn,
    fade: { points: [appearance, appearance + APPEARING, fadeStart, 1], opacity: [0, 1, 1, 0] },
  };
}

/** The pieces fly up from the two lower corners, alternately. */
export function makeConfetti(show: ConfettiShow, random: () => number = Math.random): ConfettiPiece[] {
  return Array.from({ length: 2 * show.countPerSide }, (_, index) => makePiece(index, show, random));
}
