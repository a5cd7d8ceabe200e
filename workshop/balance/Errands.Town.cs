/*
 * Does the town's side work in one pass, started by LookAround: idle workers get a workplace,
 * citizens an answer, buildings an upgrade, and at most one technology is learned. The steps read
 * the player's state from _me and the rules from _config, and act through Ask, Pay, Buy and
 * Upgrade.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

// What is not asked for by the story, but by citizens, workers and the town itself.
sealed partial class Errands
{
    void LookAround()
    {
        foreach (var worker in _me.Workers.FindAll(worker => string.IsNullOrEmpty(worker.WorkBuildId))) Employ(worker);
        Each(_me.Trades.Open.ToList(), Serve);
        // False sorts before true, so the town hall comes first; the other buildings keep their
        // order.
        Each(_me.Houses.Select(house => _config.GetHouseConfig(house.ID).Type).OrderBy(type => type != HousesConst.TOWN_HALL_HOUSE).ToList(), Raise);
        Study();
    }

    void Employ(AccountWorkerModel worker)
    {
        // With a SlotLimit of 2, a building with one worker still qualifies, one with two does
        // not. If none qualifies, the worker stays idle.
        var free = _me.Houses.Select(house => _config.GetHouseConfig(house.ID))
            .FirstOrDefault(level => level.IsCraftAvailable && _me.WorkersIn(level.Type).Count() < level.SlotLimit);
        if (free != null) Ask(worket_set, new WorkerSlotModel { WorkerId = worker.Id, HouseType = free.Type });
    }

    /// <summary>
    /// True without an upgrade if the current level lists no prices.
    /// </summary>
    bool Raise(string building) => _config.GetHouseConfig(_me.House(building).ID) is not { UpgradePrices: [_, ..] } || Upgrade(building);

    /// <summary>He takes gifts, makes what he is asked for, and sends away whom he cannot help, for only so many wait at a time.</summary>
    bool Serve(CityRequestClientView trade)
    {
        var (thing, answer) = (trade.Request[0], new ItemRequestUseModel { RequestId = trade.Uid });
        bool isPiece = thing.Type is ItemType.ITEM or ItemType.BASE_ITEM;
        // A gift without room, or a wish for two pieces, matches no earlier case and is rejected.
        switch (trade.RequestType)
        {
            case ItemRequestType.gift when turn.HasRoomFor(thing):
                Ask(city_request_complete, answer);
                return true;
            case ItemRequestType.buy when isPiece && thing.Value == 1 && _me.Knows(RecipeFor(PieceOf(thing.Id).ID)?.TemplateId):
                // Without a fitting piece, the request is not answered here.
                if (Piece(PieceOf(thing.Id).BID, thing.MinimalRarity) is not { } piece) return Lack(thing.Id);
                answer.ItemUID = piece.Id;
                Ask(city_request_complete, answer);
                return true;
            case ItemRequestType.buy when thing.Type == ItemType.COIN:
                // Sell runs only if Have succeeds.
                return Have(thing) && Sell();
            default:
                Ask(city_request_reject, answer);
                return true;
        }

        bool Sell()
        {
            Pay([thing], city_request_complete, answer);
            return true;
        }
    }

    ItemArtifactDTO PieceOf(string id) => _config.ItemArtifacts.Find(item => item.ID == id || item.BID == id);

    /// <summary>The cheapest technology that he may learn.</summary>
    void Study()
    {
        // Amounts are added whatever the resource: 100 of one and 50 of another count as 150.
        var next = _config.TechnologyTemplate
            .Where(step => step.Level == _me.TechnologyLevel(step.Id) + 1 && _me.MeetsAll(step.Requirements) && _me.MeetsAny(step.RequirementsOr))
            .MinBy(step => step.Price.Sum(part => part.Value));
        if (next != null) Buy(next.Price, tech_learn, new TechnologyLevelupRequestDto { TechId = next.Id, Level = next.Level });
    }
}
