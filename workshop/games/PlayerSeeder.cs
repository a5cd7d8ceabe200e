/*
 * Gives the player a name, experience for a level, and a balance in each visible coin currency.
 * Both stages share SetUpPlayer and differ only in the values they pass.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

sealed class PlayerSeeder : ISeeder
{
    public void SeedMiddleGame(Turn turn) =>
        SetUpPlayer(turn, "Marta", level: 7, coins: 12_400, gems: 180, materials: 40);

    public void SeedLateGame(Turn turn) =>
        SetUpPlayer(
            turn,
            "Old Bartholomew",
            level: turn.Content.Tables.PlayerLevels.Count,
            coins: 2_345_678,
            gems: 9_870,
            materials: 1_500
        );

    static void SetUpPlayer(Turn turn, string name, int level, long coins, long gems, long materials)
    {
        turn.Account.Info.Name = name;
        // The table contains the experience at the end of each level, beginning with level 1.
        int previousLevelEnd = turn.Content.Tables.PlayerLevels[level - 2];
        // Level 7 reads index 5, the end of level 6, and 50 points more lead into level 7. The
        // level must be at least 2, or the index would be negative.
        turn.Grant(ItemType.EXP.Of("exp", previousLevelEnd + 50));
        turn.GrantBeyondLimits(
            from currency in turn.Config.CurrencyTemplate
            where currency is { Type: CurrencyType.Coin, IsVisible: true }
            select ItemType.COIN.Of(currency.Id, GetCount(currency.Id))
        );

        // Currencies other than soft and hard all get the materials amount.
        long GetCount(string currency) =>
            currency switch
            {
                "soft" => coins,
                "hard" => gems,
                _ => materials,
            };
    }
}
