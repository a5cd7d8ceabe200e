namespace Korvo.Engine;

/// <summary>Loads the clips and controllers of animation files from content.</summary>
public sealed class AnimationLoader : IContentLoader
{
    public bool CanLoad(Type assetType) => assetType == typeof(AnimationFile);
    public object Load(ContentFile file, Type assetType) => AnimationFile.Read(System.Text.Encoding.UTF8.GetString(file.Bytes), file.Address + file.Extension);
}
