namespace Korvo.Settings.Content;

/// <summary>Settings for runes.</summary>
public sealed class ClientLogicConfig
{
    /// <summary>The technologies that unlock runes. One of them is enough.</summary>
    public List<string> BaseRuneTechnologies = [];

    /// <summary>The roles of heroes whose items can contain runes.</summary>
    public List<string> RolesWithRunes = [];
}
