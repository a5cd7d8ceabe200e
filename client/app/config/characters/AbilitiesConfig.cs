namespace Korvo.Settings.Content;

/// <summary>How abilities look in battle.</summary>
public sealed class AbilitiesConfig
{
    public List<AbilityConfig> Abilities = [];

    public AbilityConfig GetConfig(string visualId)
    {
        var config = Abilities.Find(x => x.Id == visualId);
        if (config == null) Console.Error.WriteLine($"Ability with id {visualId} not found!");
        return config;
    }
}
