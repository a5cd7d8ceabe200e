namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>Strengthens heroes for tests and sessions that must win a battle, whatever the game's balance is.</summary>
public static class HeroBoost
{
    /// <summary>Makes all heroes nearly unbeatable, until a new level or gear recalculates their values.</summary>
    public static void MakeHeroesUnbeatable(this Turn turn)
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

    public static Driver MakeHeroesUnbeatable(this Driver game) => game.RunTurn(MakeHeroesUnbeatable);
}
