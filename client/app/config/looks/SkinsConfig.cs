namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>The skins, with the model parts that they replace.</summary>
public sealed class SkinsConfig
{
    public List<SkinConfig> Skins = [];

    public bool GetSkin(string id, out SkinConfig config)
    {
        config = Skins.Find(x => x.Id == id);
        return config != null;
    }
}

/// <summary>A skin. Women use the parts for men if there are no parts for women.</summary>
public sealed class SkinConfig : ConfigEntry
{
    public string Id;
    public string Name;
    public string Description;
    public ContentReference Icon;
    public List<SkinTemplateData> ItemsData = [];
    public List<SkinTemplateData> WomanItemsData = [];
    public List<string> BannedItems = [];

    public List<SkinTemplateData> GetItems(bool isWoman) =>
        isWoman && WomanItemsData.Count > 0 ? WomanItemsData : ItemsData;
}

public sealed class SkinTemplateData : ConfigEntry
{
    public PartData PartData;
    public ContentReference ContentReference;
}
