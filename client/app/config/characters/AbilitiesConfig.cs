/*
 * Finds an ability's visuals by id; a miss writes an error to the console and returns null, which
 * callers must handle.
 */
namespace Korvo.Settings.Content;

using Korvo.Logging;

/// <summary>The effects and animations of abilities in battle.</summary>
public sealed class AbilitiesConfig
{
    public List<AbilityConfig> Abilities = [];

    public AbilityConfig GetConfig(string visualId)
    {
        var config = Abilities.Find(x => x.Id == visualId);
        if (config == null)
            EngineConsole.WriteError($"Ability with id {visualId} not found!");
        return config;
    }
}
