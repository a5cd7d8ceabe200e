namespace Korvo.Const;

public static class BuildConst
{
    /// <summary>The content address of a built-in text, which contains the version of this build.</summary>
    public const string BUILD_VERSION_PATH = "version";
}
