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
    /// Returns the text key that the server has sent as the reason. If there is no such text, returns the text of
    /// <paramref name="adviceKey"/>, with the technical reason below.
    /// </summary>
    public static string GetErrorText(string adviceKey, string reason)
    {
        string key = reason.Split(',')[0];
        return Localization.HasText(key) ? key : $"{adviceKey.Translate()}\n({reason})";
    }
}
