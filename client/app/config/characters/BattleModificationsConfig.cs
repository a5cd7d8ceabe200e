/*
 * Finds the texts, colours and icon of a special battle rule by id. The first match wins, so a
 * later entry with a repeated id cannot be reached through this lookup.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>The texts and icons for the special rules of battles.</summary>
public sealed class BattleModificationsConfig
{
    public List<BattleModificationConfig> BattleModifications = [];

    public BattleModificationConfig GetConfig(string modificationId)
    {
        var config = BattleModifications.Find(x => x.Id == modificationId);
        // A miss is reported but not thrown, so callers must be ready for null.
        if (config == null)
            EngineConsole.WriteError($"Battle modification with id {modificationId} not found!");
        return config;
    }
}

public sealed class BattleModificationConfig : ConfigEntry
{
    public string Id;
    public string NameKey;
    public string DescriptionKey;
    public Color BorderColor;
    public Color InnerColor;
    public ContentReference Icon;
}
