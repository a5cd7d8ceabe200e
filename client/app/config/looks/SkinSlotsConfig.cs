/*
 * Finds the texts and icon of a skin slot by VisualId, with a linear search.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The names, descriptions and icons of the slots for skins.</summary>
public sealed class SkinSlotsConfig
{
    public List<SkinSlotConfig> SkinSlots = [];

    /// <summary>
    /// The first match wins; if there is none, config is null and the result is false.
    /// </summary>
    public bool TryGetSkinSlot(string id, out SkinSlotConfig config)
    {
        config = SkinSlots.Find(x => x.VisualId == id);
        return config != null;
    }
}

public sealed class SkinSlotConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public string Description;
    public ContentReference Icon;
}
