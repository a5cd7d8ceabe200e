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
    /// A reason that only a developer understands, below a sentence that tells the player what he can do.
    /// </summary>
    public static string Explain(string adviceKey, string reason) => $"{adviceKey.Translate()}\n({reason})";
}
