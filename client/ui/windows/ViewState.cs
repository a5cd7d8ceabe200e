namespace Korvo.UI;

/// <summary>Where a window is in its life on the screen.</summary>
public enum ViewState
{
    Hidden,
    Showing,
    Visible,
    Hiding,
}
