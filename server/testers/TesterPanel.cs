namespace Korvo.LocalServer;

/// <summary>The commands of a tester's console, kept for all testers of the realm under the panel's name.</summary>
public sealed class TesterPanel : SharedRecord
{
    public const int LongestName = 64;
    public const int LongestText = 64 * 1024;
    public const int Most = 200;

    public string Text = "";
}
