namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Error messages that several tasks use.</summary>
static class TaskErrors
{
    public const string ContentUnavailable = "Resource server is unavailable";

    public static string FormatContentError(ContentHandle operation, Exception error) =>
        $"Resource manager error: {operation.DebugName}, {error.Message}";

    /// <summary>
    /// Returns the key of the server's own text for the error. If there is none, returns advice for the player, with
    /// the technical reason below.
    /// </summary>
    public static string GetErrorText(string adviceKey, string reason)
    {
        string key = reason.Split(',')[0];
        return Localization.HasText(key) ? key : $"{adviceKey.Translate()}\n({reason})";
    }
}
