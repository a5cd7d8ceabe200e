namespace Korvo.Core.Content;

using Korvo.Engine;
using Korvo.Protocol;

/// <summary>Loads configuration assets: JSON files for any class in the client.</summary>
public sealed class ConfigurationLoader : IContentLoader
{
    public bool CanLoad(Type assetType) => assetType.Assembly == GetType().Assembly;

    public object Load(ContentFile file, Type assetType)
    {
        using var text = new StreamReader(new MemoryStream(file.Bytes));
        return Json.Read(text, assetType);
    }
}
