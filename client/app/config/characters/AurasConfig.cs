/*
 * Finds an aura's effects and icons by id, with an exact, case-sensitive comparison.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>The effects and icons of auras in battle.</summary>
public sealed class AurasConfig
{
    public List<AuraConfig> Auras = [];

    public AuraConfig GetConfig(string auraId)
    {
        var config = Auras.Find(x => x.Id == auraId);
        // The error does not stop the call; the null is still returned to the caller.
        if (config == null)
            EngineConsole.WriteError($"Aura with id {auraId} not found!");
        return config;
    }
}

public sealed class AuraConfig : ConfigEntry
{
    public string Id;
    public ContentReference[] FXs = [];
    public ContentReference[] DamageFXs = [];
    public bool FXSetFromAbility;
    public ContentReference Icon;
    public ContentReference IconCooldown;
    public bool IsIconDisabled;
    /// <summary>
    /// Starts false, while the flag of the same name in AbilityConfig starts true, so an aura must
    /// turn it on explicitly.
    /// </summary>
    public bool IsShowBlood;
}
