/*
 * Loads the rules for bargaining and the wishes that citizens and buildings bring to the player.
 * Build works in a fixed sequence: general terms, trades per building level, wishes, chat lines,
 * and finally the energy for replacing gear. Chat lines depend on the wishes made just before, and
 * the gear step only reaches artifacts that are already in game.Config when Build is called.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.ItemRequests;

/// <summary>Builds the trades that citizens offer to the player, and their rules.</summary>
static class Trades
{
    public static void Build(TableFolder tables, GameTables game)
    {
        var trade = game.Server.Trade;
        // Each value sits in its own row of the "trade" table, found by the exact phrase given to
        // Term.
        trade.SecondsBetween = Term("time until the next citizen comes").Seconds("value");
        trade.EnergyForBetterPrice = Term("energy for a better price").Number("value");
        trade.EnergyForWorsePrice = Term("energy earned with a worse price").Number("value");
        trade.EnergyForDeal = Term("energy earned with a deal at the first one").Number("value");
        trade.BetterPrice = Term("a better price, times the first").Decimal("value");
        trade.WorsePrice = Term("a worse price, times the first").Decimal("value");
        trade.LeastTalk = Term("least energy from a chat").Number("value");
        trade.MostTalk = Term("most energy from a chat").Number("value");
        trade.SpecialPercent = Term("percent of buyers who pay a special price").Decimal("value");
        trade.SpecialPrice = Term("a special price, times the usual").Decimal("value");
        trade.LeastWorth = Term("least worth of what is wanted").Number("value");

        // Only levels that allow at least one trade get an entry, so an absent key stands for a
        // building level without trades.
        foreach (var level in tables["building-levels"].Where(level => level.Number("trades") > 0))
            trade.Market[City.LevelId(level.Group, level.Number("level"))] = new()
            {
                Trades = level.Number("trades"),
                Energy = level.Number("energy"),
            };

        var masters = tables.ById("masters");
        foreach (var row in tables["wishes"])
        {
            string who = row.Reference("who", "citizens", "buildings") ?? "";
            // Finds a master only if "who" names a building that has one. For a citizen, null is
            // the normal result, which is why the next check complains only when the id belongs to
            // a building.
            var master = masters.GetValueOrDefault(who);
            if (master == null && tables["buildings"].Exists(building => building.Id == who))
                row.Complain($"{who} has no master who could speak for it.");
            // A master lends its citizen to the building's wish: for "mill" with a master played
            // by "tom", Who stays mill and CitizenId becomes tom. Without a master, or if it names
            // no citizen, CitizenId equals Who.
            trade.Wishes.Add(
                new()
                {
                    Id = row.Id,
                    Who = who,
                    CitizenId = master?.Reference("citizen", "citizens") ?? who,
                    Description = row.TextKey,
                    TargetType = master == null ? ItemRequestTargetType.citizen : ItemRequestTargetType.build,
                    Trade = row.One<ItemRequestType>("trade"),
                    Things = row.AmountsWithRarity("about"),
                    Price = row.Decimal("price"),
                    IsOrder = row.Yes("order"),
                }
            );
        }
        // Goes by CitizenId and not by Who, so a building's wish brings in the lines of the
        // citizen who speaks for it. The order is ordinal, which puts "tom.talk_10" ahead of
        // "tom.talk_2".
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

        // Saves repeating the table's name, as all terms come from the same one.
        Row Term(string what) => tables.Row("trade", what);
    }
}
