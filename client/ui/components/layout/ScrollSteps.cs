namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Two buttons that scroll a horizontal list. Each button is visible only while the list continues on its side.
/// </summary>
public sealed class ScrollSteps : Component
{
    const float SlideTime = 0.28f;

    /// <summary>
    /// How far one step scrolls, as a fraction of the visible width. It is 1 only for lists with pages; otherwise some
    /// of the old content should stay visible.
    /// </summary>
    [Authored("step")]
    float _step = 0.7f;

    [Authored("scroll")]
    ScrollView _scrollRect;

    [Authored("before")]
    SceneObject _previousButton;

    [Authored("after")]
    SceneObject _nextButton;
    Tween _slide;

    /// <summary>The place where the current slide ends.</summary>
    float _target;

    float Place
    {
        get => _scrollRect.NormalizedPosition.X;
        set => _scrollRect.NormalizedPosition = new(value, 0);
    }

    /// <summary>How much of the list is outside the view. If it is not more than 1, the buttons are hidden.</summary>
    float HiddenWidth => _scrollRect.Content.Width * _scrollRect.Content.LocalScale.X - _scrollRect.VisibleRect.Width;

    public void Previous() => ScrollByViews(-_step);

    public void Next() => ScrollByViews(_step);

    void ScrollByViews(float views)
    {
        // A tap during a slide continues from its end, so that a list with pages never stops between two of them.
        float start = _slide == null ? Place : _target;
        _slide?.Kill();

        _target = Math.Clamp(start + views * _scrollRect.VisibleRect.Width / HiddenWidth, 0, 1);
        _slide = Tween
            .To(() => Place, place => Place = place, _target, SlideTime, Ease.OutCubic)
            .Unscaled()
            .OwnedBy(this)
            .OnEnd(() => _slide = null);
    }

    protected override void LateFrame()
    {
        bool canScroll = HiddenWidth > 1;
        _previousButton.SetActive(canScroll && Place > 0.01f);
        _nextButton.SetActive(canScroll && Place < 0.99f);
    }
}
