namespace Korvo.Engine;

/// <summary>An archive of content files of one kind with the same labels. Downloaded as a whole.</summary>
public sealed class ContentPack(string internalId, long size, string hash, IReadOnlyList<string> labels)
{
    public const string Extension = ".bundle";

    /// <summary><see cref="ContentSystem.InternalIdTransform"/> converts this id to the download address.</summary>
    public string InternalId { get; } = internalId;
    public string FileName { get; } = internalId[(internalId.LastIndexOf('/') + 1)..];
    public long Size { get; } = size;
    public string Hash { get; } = hash;
    public IReadOnlyList<string> Labels { get; } = labels;
}
