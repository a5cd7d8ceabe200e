namespace Korvo.Settings.Content;

/// <summary>
/// Which technologies and roles have to do with runes, and which recipes somebody in the town speaks of.
/// </summary>
public sealed class ClientLogicConfig
{
    /// <summary>Rune work counts as learned when any of these technologies is.</summary>
    public List<string> BaseRuneTechnologies = [];

    /// <summary>The roles whose items can carry runes.</summary>
    public List<string> RolesWithRunes = [];

    /// <summary>When they can be used at last, a citizen says so and shows them; no note has to.</summary>
    public List<string> IntroducedRecipes = [];
}
