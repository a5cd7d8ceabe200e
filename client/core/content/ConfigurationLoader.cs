namespace Korvo.Core.Content;

using Korvo.Engine;
using Korvo.Protocol;

/// <summary>Reads configuration assets: any class of the game that no other loader knows, written as JSON.</summary>
public sealed class ConfigurationLoader : IContentLoader
{
    public bool CanLoad(Type assetType) => assetType.Assembly == GetType().Assembly;

    public object Load(ContentFile file, Type assetType)
    {
        using var text = new StreamReader(new MemoryStream(file.Bytes));
        return Json.Read(text, assetType);
    }
}
