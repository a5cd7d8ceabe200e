namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>A popup with text, which begins at its top. It can be scrolled when the popup is fully open.</summary>
public abstract class ScrolledPopupView : BasePopupView
{
    [Authored("scroll")]
    ScrollView _scrollRect;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _scrollRect.Enabled = false;
        _scrollRect.Content.AnchoredPosition = Vector2.Zero;
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        _scrollRect.Enabled = true;
    }

    protected override void HideAnimationStart()
    {
        base.HideAnimationStart();
        _scrollRect.Enabled = false;
    }
}
