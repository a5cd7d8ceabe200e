namespace Korvo.UI.Window;

/// <summary>The player's standing on the ladder at a glance; all of it is bound in its template.</summary>
public sealed class PvPProfileScreenView : BaseWindow;
