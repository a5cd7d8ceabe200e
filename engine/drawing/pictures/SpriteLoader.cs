namespace Korvo.Engine;

/// <summary>Loads sprites from the content by their address.</summary>
public sealed class SpriteLoader : IContentLoader
{
    public bool CanLoad(Type assetType) => assetType == typeof(Sprite);

    public object Load(ContentFile file, Type assetType) =>
        Sprite.Load(file.Address, file.Bytes)
        ?? throw new ContentException($"\"{file.Address}{file.Extension}\" is not a picture.");
}
