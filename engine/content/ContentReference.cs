namespace Korvo.Engine;

using System.ComponentModel;

/// <summary>Refers to content by its address. Tables, templates and configurations store it as plain text.</summary>
[TypeConverter(typeof(Text))]
public sealed class ContentReference(string assetId) : IEquatable<ContentReference>
{
    public string AssetId { get; } = assetId ?? "";

    /// <summary>The address for <see cref="ContentSystem.Load{T}"/>.</summary>
    public string RuntimeKey => AssetId;

    public bool RuntimeKeyIsValid() => AssetId != "";

    public bool Equals(ContentReference other) => other != null && other.AssetId == AssetId;

    public override bool Equals(object obj) => Equals(obj as ContentReference);

    public override int GetHashCode() => AssetId.GetHashCode();

    public override string ToString() => AssetId;

    sealed class Text() : TextConverter<ContentReference>(text => new(text));
}
