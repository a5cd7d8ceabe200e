namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Animations that the merge popup shares with the offer after a failed merge.</summary>
static class MergeMotions
{
    /// <summary>The duration of each step, in seconds.</summary>
    public const float Beat = 0.25f;

    public static void Pose(this CanvasGroup part, float alpha, float scale, Vector2? place = null)
    {
        part.Alpha = alpha;
        part.Transform.LocalScale = new Vector3(scale);
        if (place != null)
            part.Object.Rect.AnchoredPosition = place.Value;
    }

    extension(Sequence moves)
    {
        /// <summary>Moves a part to the horizontal centre at this height, and changes its opacity and size.</summary>
        public Sequence Bring(float at, CanvasGroup part, float alpha, float scale, float y, Ease ease) =>
            moves
                .Insert(at, part.FadeTo(alpha, Beat, ease))
                .Insert(at, part.Transform.ScaleTo(scale, Beat, ease))
                .Insert(at, part.Object.Rect.SlideTo(new(0, y), Beat, ease));

        /// <summary>Fades the light out, and moves the pot to this height.</summary>
        public Sequence Heave(RectTransform pot, float y, CanvasGroup verticalGlow, CanvasGroup potGlow) =>
            moves
                .Insert(0, verticalGlow.FadeTo(0, Beat, Ease.OutCubic))
                .Insert(0, potGlow.FadeTo(0, Beat, Ease.OutCubic))
                .Insert(Beat, pot.SlideTo(new(0, y), Beat, Ease.OutCubic));

        /// <summary>Lets the item that is left after a failed merge jump out, and shows caption and button.</summary>
        public Sequence SpitOut(CanvasGroup leftover, float y, CanvasGroup caption, CanvasGroup button)
        {
            leftover.Object.SetActive(true);
            leftover.Pose(alpha: 0, scale: 0, new(0, -230));
            button.Pose(alpha: 0, scale: 1, new(0, -140));
            caption.Alpha = 0;
            return moves
                .Bring(2 * Beat, leftover, alpha: 0.5f, scale: 0.5f, y: 180, Ease.OutSine)
                .Bring(3 * Beat, leftover, alpha: 1, scale: 1, y, Ease.InSine)
                .Insert(3 * Beat, button.FadeTo(1, Beat, Ease.InSine))
                .Insert(3 * Beat, caption.FadeTo(1, Beat, Ease.InSine));
        }
    }
}
