namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

/// <summary>What several tasks say when they fail.</summary>
static class TaskErrors
{
    public const string ContentUnavailable = "Resource server is unavailable";

    public static string OfContent(ContentHandle operation, Exception error) =>
        $"Resource manager error: {operation.DebugName}, {error.Message}";

    /// <summary>
    /// What the server has a text for is told by that. Any other reason only a developer understands, so it stands below
    /// a sentence that tells the player what he can do.
    /// </summary>
    public static string Explain(string adviceKey, string reason)
    {
        string key = reason.Split(',')[0];
        return Localization.Has(key) ? key : $"{adviceKey.Translate()}\n({reason})";
    }
}
