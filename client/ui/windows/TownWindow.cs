namespace Korvo.UI;

/// <summary>A window that needs no code of its own.</summary>
public sealed class TownWindow : BaseWindow;
