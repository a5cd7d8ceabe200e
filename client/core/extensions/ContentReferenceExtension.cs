namespace Korvo.Extensions;

using Korvo.Engine;

/// <summary>Checks references that authors may have left empty.</summary>
public static class ContentReferenceExtension
{
    public static bool IsContentReferenceCorrect(this ContentReference reference) =>
        reference != null && reference.RuntimeKeyIsValid();

    /// <summary>The address, or the empty text.</summary>
    public static string OrEmpty(this ContentReference reference) => reference?.RuntimeKey ?? "";
}
