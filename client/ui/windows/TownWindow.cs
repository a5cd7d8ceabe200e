namespace Korvo.UI;

/// <summary>A window that needs nothing of its own.</summary>
public sealed class TownWindow : BaseWindow;
