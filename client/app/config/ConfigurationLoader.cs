namespace Korvo.Settings;

using Korvo.Engine;
using Korvo.Protocol;

/// <summary>Reads a configuration asset, which the content builder has written as JSON; off the main thread, as all content.</summary>
public sealed class ConfigurationLoader<T> : IContentLoader where T : class
{
    public bool CanLoad(Type assetType) => assetType == typeof(T);

    public object Load(ContentFile file, Type assetType) => Json.Read<T>(new StreamReader(new MemoryStream(file.Bytes)));
}
