namespace Korvo.UI;

/// <summary>Whether a window is shown, hidden, or changing between the two.</summary>
public enum ViewState
{
    Hidden,
    Showing,
    Visible,
    Hiding,
}
