import './WelcomeSlide.css';

interface WelcomeSlideProps {
  readonly picture: string;
  readonly title: string;
  readonly text: string;
  readonly isShown: boolean;
}

export function WelcomeSlide({ picture, title, text, isShown }: WelcomeSlideProps) {
  return (
    <section class="welcome-slide" inert={!isShown}>
      <img class="welcome-picture" src={`/assets/images/welcome/${picture}.webp`} alt="" decoding="sync" />
      <div class="welcome-slide-texts">
        <div>
          <h1>{title}</h1>
          <p>{text}</p>
        </div>
      </div>
    </section>
  );
}
