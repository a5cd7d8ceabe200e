namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How the slots for skins look.</summary>
public sealed class SkinSlotsConfig
{
    public List<SkinSlotConfig> SkinSlots = [];

    public bool TryGetSkinSlot(string id, out SkinSlotConfig config)
    {
        config = SkinSlots.Find(x => x.VisualId == id);
        return config != null;
    }
}

/// <summary>The look of one slot for skins.</summary>
public sealed class SkinSlotConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public string Description;
    public ContentReference Icon;
}
