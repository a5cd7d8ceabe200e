/*
 * Folds a quest panel in and out. Both public methods end in SetContentOpenState, which kills the
 * running animation and starts one that fades the content, slides the button and turns its arrow
 * together. _isOpened holds the state being animated to, so a toggle halfway through reverses the
 * movement.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>A panel of quests that opens and closes beside its button.</summary>
public sealed class QuestShortcutWidget : Component
{
    const float FoldTime = 0.25f;
    const float OpenX = 124;
    const float ClosedX = 60;

    [Authored("content")]
    CanvasGroup _contentCanvasGroup;

    [Authored("button")]
    RectTransform _buttonTransform;

    [Authored("arrow")]
    RectTransform _buttonImageTransform;
    bool _isOpened;
    Sequence _animation;

    public void ChangeContentVisibility() => SetContentOpenState(!_isOpened);

    public void HideContent()
    {
        if (_isOpened)
            SetContentOpenState(false);
    }

    void SetContentOpenState(bool open)
    {
        _animation?.Kill();
        // Takes effect at once, so a closing panel stops catching clicks while it is still fading.
        _contentCanvasGroup.BlocksRaycasts = open;
        _isOpened = open;
        _animation = new Sequence()
            .Insert(0, _contentCanvasGroup.FadeTo(open ? 1 : 0, FoldTime, Ease.InSine))
            .Insert(0, _buttonTransform.SlideXTo(open ? OpenX : ClosedX, FoldTime, Ease.InSine))
            .Insert(0, _buttonImageTransform.RotateTo(new Vector3(0, 0, open ? 0 : 180), FoldTime, Ease.InSine));
    }
}
