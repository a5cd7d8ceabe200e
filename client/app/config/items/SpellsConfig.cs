namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>The sounds when the player collects a crafted spell.</summary>
public sealed class SpellsConfig
{
    public List<SpellConfig> Spells = [];

    /// <summary>Finds the sounds of a spell.</summary>
    public bool Spell(string id, out SpellConfig config)
    {
        config = Spells.Find(x => x.Id == id);
        if (config == null)
            VantorLog.Log(LogCategory.RESOURCE_SYSTEM, $"Spell {id} client config not found");
        return config != null;
    }
}

public sealed class SpellConfig : ConfigEntry
{
    public string Id;
    public EventReference StartCollectSoundEvent;
    public EventReference EndCollectSoundEvent;
}
