namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// A popup with scrolling text. It opens at the top of the text, and cannot be scrolled while it opens or closes.
/// </summary>
public abstract class ScrolledPopupView : BasePopupView
{
    [Authored("scroll")]
    ScrollView _scrollRect;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _scrollRect.Enabled = false;
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        _scrollRect.Content.AnchoredPosition = Vector2.Zero;
        _scrollRect.Enabled = true;
    }

    protected override void HideAnimationStart()
    {
        base.HideAnimationStart();
        _scrollRect.Enabled = false;
    }
}
