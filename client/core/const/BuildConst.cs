namespace Korvo.Const;

/// <summary>Where the client finds its own version.</summary>
public static class BuildConst
{
    /// <summary>The built-in text with the version of this build.</summary>
    public const string BUILD_VERSION_PATH = "version";
}
