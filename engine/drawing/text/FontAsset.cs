namespace Korvo.Engine;

using SkiaSharp;

/// <summary>A font from the content, for labels in a language that the game's own font does not suit.</summary>
public sealed class FontAsset
{
    FontAsset(string name, FontFace face)
    {
        Name = name;
        Face = face;
    }

    /// <summary>The address of the font file in the content.</summary>
    public string Name { get; }
    internal FontFace Face { get; }

    /// <summary>Loads fonts from the content by their address.</summary>
    public sealed class Loader : IContentLoader
    {
        public bool CanLoad(Type assetType) => assetType == typeof(FontAsset);

        public object Load(ContentFile file, Type assetType)
        {
            using var data = SKData.CreateCopy(file.Bytes);
            var typeface =
                SKTypeface.FromData(data)
                ?? throw new ContentException($"\"{file.Address}{file.Extension}\" is not a font.");
            return new FontAsset(file.Address, new FontFace(typeface));
        }
    }
}
