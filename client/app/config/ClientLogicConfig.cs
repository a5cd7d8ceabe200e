namespace Korvo.Settings.Content;

/// <summary>Settings for runes.</summary>
public sealed class ClientLogicConfig
{
    /// <summary>Runes are available if the player has learned one of these technologies.</summary>
    public List<string> BaseRuneTechnologies = [];

    /// <summary>The roles of heroes whose items can contain runes.</summary>
    public List<string> RolesWithRunes = [];
}
