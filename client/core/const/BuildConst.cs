namespace Korvo.Const;

public static class BuildConst
{
    /// <summary>The address of the built-in text that contains the version of this build.</summary>
    public const string BUILD_VERSION_PATH = "version";
}
