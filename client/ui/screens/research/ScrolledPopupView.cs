namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>A popup with text. When it is fully open, the text returns to its top and can be scrolled.</summary>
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
