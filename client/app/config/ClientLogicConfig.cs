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

    /// <summary>
    /// A citizen tells the player when one of these recipes can be used at last, and shows it; so no note has to.
    /// </summary>
    public List<string> IntroducedRecipes = [];
}
