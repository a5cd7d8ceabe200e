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

    float Place
    {
        get => _scrollRect.NormalizedPosition.X;
        set => _scrollRect.NormalizedPosition = new(value, 0);
    }
    float Hidden => _scrollRect.Content.Width * _scrollRect.Content.LocalScale.X - _scrollRect.VisibleRect.Width;

    public void Previous() => ScrollByViews(-_step);

    public void Next() => ScrollByViews(_step);

    void ScrollByViews(float views)
    {
        _slide?.Kill();
        _slide = Tween
            .To(
                () => Place,
                place => Place = place,
                Math.Clamp(Place + views * _scrollRect.VisibleRect.Width / Hidden, 0, 1),
                SlideTime,
                Ease.OutCubic
            )
            .Unscaled()
            .OwnedBy(this);
    }

    protected override void LateFrame()
    {
        bool isLonger = Hidden > 1;
        _previousButton.SetActive(isLonger && Place > 0.01f);
        _nextButton.SetActive(isLonger && Place < 0.99f);
    }
}
