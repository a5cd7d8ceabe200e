namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Animations that the merge popup shares with the offer after a failed merge.</summary>
static class MergeAnimations
{
    /// <summary>The duration of each step, in seconds.</summary>
    public const float StepTime = 0.25f;

    public static void SetPose(this CanvasGroup part, float alpha, float scale, Vector2? place = null)
    {
        part.Alpha = alpha;
        part.Transform.LocalScale = new Vector3(scale);
        if (place != null)
            part.Object.Rect.AnchoredPosition = place.Value;
    }

    extension(Sequence moves)
    {
        /// <summary>Moves a part to the horizontal centre at this height, and changes its opacity and size.</summary>
        public Sequence MoveToHeight(float at, CanvasGroup part, float alpha, float scale, float y, Ease ease) =>
            moves
                .Insert(at, part.FadeTo(alpha, StepTime, ease))
                .Insert(at, part.Transform.ScaleTo(scale, StepTime, ease))
                .Insert(at, part.Object.Rect.SlideTo(new(0, y), StepTime, ease));

        /// <summary>Fades the light out, and moves the pot to this height.</summary>
        public Sequence RaisePot(RectTransform pot, float y, CanvasGroup verticalGlow, CanvasGroup potGlow) =>
            moves
                .Insert(0, verticalGlow.FadeTo(0, StepTime, Ease.OutCubic))
                .Insert(0, potGlow.FadeTo(0, StepTime, Ease.OutCubic))
                .Insert(StepTime, pot.SlideTo(new(0, y), StepTime, Ease.OutCubic));

        /// <summary>
        /// Lets the item that is left after a failed merge jump out of the pot, and shows caption and button.
        /// </summary>
        public Sequence EjectLeftover(CanvasGroup leftover, float y, CanvasGroup caption, CanvasGroup button)
        {
            leftover.Object.SetActive(true);
            leftover.SetPose(alpha: 0, scale: 0, new(0, -230));
            button.SetPose(alpha: 0, scale: 1, new(0, -140));
            caption.Alpha = 0;

            return moves
                .MoveToHeight(at: 2 * StepTime, leftover, alpha: 0.5f, scale: 0.5f, y: 180, Ease.OutSine)
                .MoveToHeight(at: 3 * StepTime, leftover, alpha: 1, scale: 1, y, Ease.InSine)
                .Insert(3 * StepTime, button.FadeTo(1, StepTime, Ease.InSine))
                .Insert(3 * StepTime, caption.FadeTo(1, StepTime, Ease.InSine));
        }
    }
}
