namespace Korvo.Settings.Content;

/// <summary>Which technologies and roles have to do with runes.</summary>
public sealed class ClientLogicConfig
{
    /// <summary>Rune work counts as learned when any of these technologies is.</summary>
    public List<string> BaseRuneTechnologies = [];

    /// <summary>The roles whose items can carry runes.</summary>
    public List<string> RolesWithRunes = [];
}
