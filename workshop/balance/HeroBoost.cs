namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>For tests and sessions that must win a battle, however the missions are balanced.</summary>
public static class HeroBoost
{
    /// <summary>Makes all heroes outlast any enemy, until their level or gear changes.</summary>
    public static void BoostHeroes(this Turn turn)
    {
        foreach (var hero in turn.Account.Heroes)
        foreach (var parameter in hero.CalculateParameters)
            parameter.Value *= parameter.Id switch
            {
                "hp" => 20,
                "btl_damage_min" or "btl_damage_max" => 5,
                _ => 1,
            };
        turn.Refresh(Remote.RemoteEventName.player);
    }

    public static Driver BoostHeroes(this Driver game) => game.RunTurn(BoostHeroes);
}
