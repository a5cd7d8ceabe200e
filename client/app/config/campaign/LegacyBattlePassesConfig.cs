namespace Korvo.Settings.Content;

/// <summary>The texts for the battle passes of earlier seasons.</summary>
public sealed class LegacyBattlePassesConfig
{
    public List<LegacyBattlePassConfig> BattlePasses = [];

    /// <summary>Returns the entry of the battle pass, or the default one.</summary>
    public LegacyBattlePassConfig GetConfigOrDefault(string id)
    {
        if (TryGetBattlePassConfig(id, out var config) || TryGetBattlePassConfig("default", out config))
            return config;
        return new();
    }

    public bool TryGetBattlePassConfig(string id, out LegacyBattlePassConfig config)
    {
        config = BattlePasses.Find(entry => entry.ID == id);
        return config != null;
    }
}

public sealed class LegacyBattlePassConfig : ConfigEntry
{
    public string ID;
    public string PromoPopupMessage;
}
