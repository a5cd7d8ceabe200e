namespace Korvo.LocalServer;

/// <summary>A menu of the testers' console, shared by all testers of the realm. Its id is the panel's name.</summary>
public sealed class TesterPanel : SharedRecord
{
    public const int LongestName = 64;
    public const int LongestText = 64 * 1024;
    public const int Most = 200;

    public string Text = "";
}
