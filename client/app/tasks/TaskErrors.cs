namespace Korvo.Tasks;

using Korvo.Engine;

/// <summary>What several tasks say when the content fails them.</summary>
static class TaskErrors
{
    public const string ContentUnavailable = "Resource server is unavailable";

    public static string OfContent(ContentHandle operation, Exception error) => $"Resource manager error: {operation.DebugName}, {error.Message}";
}
