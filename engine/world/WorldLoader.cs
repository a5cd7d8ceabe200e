namespace Korvo.Engine;

using System.Text;

/// <summary>Loads the assets of the 3D world: models, shaders, clips and animator controllers.</summary>
public sealed class WorldLoader : IContentLoader
{
    public bool CanLoad(Type assetType) =>
        assetType == typeof(Model)
        || assetType == typeof(Shader)
        || assetType == typeof(AnimationClip)
        || assetType == typeof(AnimatorController);

    public object Load(ContentFile file, Type assetType)
    {
        if (assetType == typeof(Model))
            return ModelFile.Read(new MemoryStream(file.Bytes), file.Address);
        if (assetType == typeof(Shader))
            return new Shader(Encoding.UTF8.GetString(file.Bytes).Trim()); // The file only contains the name.

        // Only clips and controllers are left.
        var animations = AnimationFile.Read(Encoding.UTF8.GetString(file.Bytes), file.Address + file.Extension);
        object found =
            assetType == typeof(AnimationClip)
                ? animations.Clips.GetValueOrDefault(file.Address)
                : animations.Animators.GetValueOrDefault(file.Address);
        return found
            ?? throw new ContentException(
                $"\"{file.Address}{file.Extension}\" has no {assetType.Name} with the same name."
            );
    }
}
