namespace Korvo.UI.Window;

/// <summary>
/// The player's results in the current season of the ladder. Its template contains all data bindings.
/// </summary>
public sealed class PvPProfileScreenView : BaseWindow;
