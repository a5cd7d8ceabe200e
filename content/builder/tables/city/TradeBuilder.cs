/*
 * Sets up the server's trading rules and the offers of the citizens. Build copies the single terms
 * from the "trade" table, then records how many trades each building level allows, then creates
 * the wishes and collects chat lines for everyone who has one. The chat lines are gathered from
 * the finished wishes, so that step must stay after them. The last step changes gear already in
 * game.Config.ItemArtifacts, so gear added after this call would not get its energy cost.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.ItemRequests;

/// <summary>Builds the trades that citizens offer to the player, and their rules.</summary>
static class TradeBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        var trade = game.Server.Trade;
        // The phrases are keys of rows in the "trade" table, so changing the wording here or there
        // breaks the lookup unless both change together.
        trade.SecondsBetween = GetTerm("time until the next citizen comes").GetSeconds("value");
        trade.EnergyForBetterPrice = GetTerm("energy for a better price").GetInt("value");
        trade.EnergyForWorsePrice = GetTerm("energy earned with a worse price").GetInt("value");
        trade.EnergyForDeal = GetTerm("energy earned with a deal at the first one").GetInt("value");
        trade.BetterPrice = GetTerm("a better price, times the first").GetFloat("value");
        trade.WorsePrice = GetTerm("a worse price, times the first").GetFloat("value");
        trade.LeastTalk = GetTerm("least energy from a chat").GetInt("value");
        trade.MostTalk = GetTerm("most energy from a chat").GetInt("value");
        trade.SpecialPercent = GetTerm("percent of buyers who pay a special price").GetFloat("value");
        trade.SpecialPrice = GetTerm("a special price, times the usual").GetFloat("value");
        trade.LeastWorth = GetTerm("least worth of what is wanted").GetInt("value");

        // Levels with no trades are left out, so a reader of Market must expect missing keys. The
        // key combines the building, which is the row's group, with the level.
        foreach (var level in tables["building-levels"].Where(level => level.GetInt("trades") > 0))
            trade.Market[CityBuilder.GetLevelId(level.Group, level.GetInt("level"))] = new()
            {
                Trades = level.GetInt("trades"),
                Energy = level.GetInt("energy"),
            };

        // Masters are looked up below with the id of a building, so a master's row must carry the
        // id of the building it speaks for.
        var masters = tables.GetRowsById("masters");
        foreach (var row in tables["wishes"])
        {
            // The fallback keeps the key from being null, which a dictionary lookup would reject
            // with an exception.
            string who = row.GetReference("who", "citizens", "buildings") ?? "";
            var master = masters.GetValueOrDefault(who);
            if (master == null && tables["buildings"].Exists(building => building.Id == who))
                row.ReportError($"{who} has no master, so it cannot have wishes.");
            // The master decides the kind of wish. If "bakery" has a master whose citizen is
            // "anna", Who is bakery, CitizenId is anna and the target is a build. A wish of "anna"
            // herself has anna in both and targets a citizen.
            trade.Wishes.Add(
                new()
                {
                    Id = row.Id,
                    Who = who,
                    CitizenId = master?.GetReference("citizen", "citizens") ?? who,
                    Description = row.DescriptionKey,
                    TargetType = master == null ? ItemRequestTargetType.citizen : ItemRequestTargetType.build,
                    Trade = row.GetEnum<ItemRequestType>("trade"),
                    Things = row.GetItemsWithRarity("about"),
                    Price = row.GetFloat("price"),
                    IsOrder = row.GetBool("order"),
                }
            );
        }
        // Distinct gathers the lines once for a citizen with several wishes. Keys are sorted
        // ordinally, so "anna.talk_10" comes before "anna.talk_2". A citizen without matching keys
        // gets an empty list.
        foreach (string citizen in trade.Wishes.Select(wish => wish.CitizenId).Distinct())
            trade.Talk[citizen] =
            [
                .. tables
                    .Texts.Where(key => key.StartsWith(citizen + ".talk_", StringComparison.Ordinal))
                    .Order(StringComparer.Ordinal),
            ];

        // Choosing rarer gear for a trade costs more energy.
        foreach (var gear in game.Config.ItemArtifacts)
            gear.EnergyForReplacement = (int)gear.Rarity;

        SourceRow GetTerm(string name) => tables.GetRow("trade", name);
    }
}
