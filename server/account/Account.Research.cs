/*
 * Stores the player's technologies and their effects as two separate documents, and looks up
 * levels.
 */
namespace Korvo.LocalServer;

public sealed partial class Account
{
    public List<TechnologyDto> Technologies => Get(start => start.Player.Techs);
    public AccountCharacteristicsDto TechnologyEffects => Get(start => start.Player.TechsHelper);

    /// <summary>
    /// Null if the config has no such technology; 0 if it exists but the player lacks it.
    /// </summary>
    public int? GetTechnologyLevel(string technologyId) =>
        Config.TechnologyScheme.Exists(scheme => scheme.Id == technologyId)
            ? Technologies.Find(known => known.Id == technologyId)?.Level ?? 0
            : null;
}
