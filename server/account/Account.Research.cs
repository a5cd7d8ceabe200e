namespace Korvo.LocalServer;

public sealed partial class Account
{
    public List<TechnologyDto> Technologies => Get(start => start.Player.Techs);
    public AccountCharacteristicsDto TechnologyEffects => Get(start => start.Player.TechsHelper);

    public int? GetTechnologyLevel(string technology) =>
        Config.TechnologyScheme.Exists(scheme => scheme.Id == technology)
            ? Technologies.Find(known => known.Id == technology)?.Level ?? 0
            : null;
}
