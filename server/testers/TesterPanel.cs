namespace Korvo.LocalServer;

/// <summary>A menu of the testers' console, shared by all testers of the realm. Its id is the panel's name.</summary>
public sealed class TesterPanel : SharedRecord
{
    public const int MaxNameLength = 64;
    public const int MaxTextLength = 64 * 1024;
    public const int MaxPanels = 200;

    public string Text = "";
}
