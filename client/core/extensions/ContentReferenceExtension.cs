namespace Korvo.Extensions;

using Korvo.Engine;

/// <summary>Checks references that may be empty in the content.</summary>
public static class ContentReferenceExtension
{
    public static bool IsContentReferenceCorrect(this ContentReference reference) =>
        reference != null && reference.RuntimeKeyIsValid();

    /// <summary>The address, or an empty text.</summary>
    public static string GetKeyOrEmpty(this ContentReference reference) => reference?.RuntimeKey ?? "";
}
