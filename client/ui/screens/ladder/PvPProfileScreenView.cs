namespace Korvo.UI.Window;

/// <summary>The player's results in the current season of the ladder. The template binds all of the data.</summary>
public sealed class PvPProfileScreenView : BaseWindow;
