namespace Korvo.Engine;

using System.ComponentModel;

/// <summary>
/// Names a piece of content in a table, a template or a configuration asset. Written there as plain text.
/// </summary>
[TypeConverter(typeof(Text))]
public sealed class ContentReference(string assetId) : IEquatable<ContentReference>
{
    public string AssetId { get; } = assetId ?? "";

    /// <summary>The address to load it by.</summary>
    public string RuntimeKey => AssetId;

    public bool RuntimeKeyIsValid() => AssetId != "";

    public bool Equals(ContentReference other) => other != null && other.AssetId == AssetId;

    public override bool Equals(object obj) => Equals(obj as ContentReference);

    public override int GetHashCode() => AssetId.GetHashCode();

    public override string ToString() => AssetId;

    sealed class Text() : TextConverter<ContentReference>(text => new(text));
}
