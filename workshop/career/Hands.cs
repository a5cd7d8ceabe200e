namespace Korvo.Workshop;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.UI;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// How the player of a career does what he has decided on. The first time that he makes a thing, raises a building or changes a hero he looks for
/// the way there and taps; what he has found once he simply asks for, which saves most of the time.
/// </summary>
sealed class Hands(Driver game, Action<string> tell)
{
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1.5);

    readonly HashSet<string> _known = [];

    /// <summary>What no button that he knows has led to.</summary>
    public int Missed { get; private set; }

    public void Do(RemoteEventName name, IRemoteData body)
    {
        if (WayTo(name, body) is var (what, way) && _known.Add($"{name} {what}") && Try(name, what, way)) return;
        var reply = game.Pair.Ask(name, body);
        if (reply.Error != ServerError.OK) throw new PlayException($"{name} was refused: {reply.Error}.");
    }

    /// <returns>True if the client has asked the server for it, and was not refused.</returns>
    bool Try(RemoteEventName name, string what, Action way)
    {
        bool isDone = false;
        string trouble = null;
        game.GoHome(); // What he did before may have brought a reward.
        using (game.Get<GameMessenger>().Subscribe<RequestToServerSignal>(signal =>
            isDone |= signal.IsOk && (signal.RequestName == name || signal.RequestName == minigame)))
        {
            try { way(); }
            catch (PlayException e) { trouble = e.Message.Split('\n')[0]; }
            game.Wait(Moment);
        }
        if (!isDone)
        {
            Missed++;
            game.Picture($"Career missed {name} {what}");
            tell($"finds no way to {name} {what}. {trouble}");
        }
        game.GoHome();
        return isDone;
    }

    (string What, Action Way)? WayTo(RemoteEventName name, IRemoteData body) => (name, body) switch
    {
        (craft_start, CraftRequestDto craft) when game.Get<DynamicConfig>().CraftRecipes.Find(recipe => recipe.Id == craft.CraftId) is { } recipe =>
            (recipe.TemplateId, () => Craft(recipe)),
        (upgrade_house, UpgradeHouseData house) => (house.HouseID, () => game.Tap(NameOf(house.HouseID)).Tap("affordable")),
        (complete_upgrade_house, CompleteUpgradeHouseData house) => (house.HouseID, () => game.Tap(NameOf(house.HouseID)).Tap("finish")),
        (unit_up, UnitUpRequestDto { EventCmd: UnitUpRequestDto.LEVEL_UP_CMD_EVENT } hero) =>
            (hero.UnitId, () => OpenHero(hero.UnitId).Tap("Level up").Tap("One level")),
        (unit_up, UnitUpRequestDto hero) => ($"{hero.UnitId} star", () => OpenHero(hero.UnitId).Tap("Add a star").Tap("Buy the star")),
        _ => null,
    };

    string NameOf(string house) => $"{game.Get<DynamicConfig>().GetHouseConfig(house).Type}.name".Translate();

    Driver OpenHero(string hero) => game.Tap("Heroes").Tap(game.Get<UnitStorage>().GetBattleUnit(hero).NameLocale).Wait(Moment);

    /// <summary>Through the groups of the building, until he sees the recipe.</summary>
    void Craft(CraftRecipeDto recipe)
    {
        string tile = $"recipes/{game.Get<CraftStorage>().GetRecipeData(recipe.TemplateId).ItemIcon}";
        game.Tap("Craft").Tap($"tabs/{$"{recipe.HouseType}.name".Translate()}");
        for (int group = 1; Sight.Find(tile) is [] && Sight.Find("RecipeGroup").Length >= group; group++) game.Tap($"RecipeGroup #{group}");
        game.Tap(tile);
        bool isForgeOffered = Sight.Find("StartButton") is [];
        // The first of its kind is always made by hand.
        if (isForgeOffered && Sight.Find("by hand") is []) game.Tap("Forge it yourself").AwaitForge().Smith().Tap("Collect");
        else (isForgeOffered ? game.Tap("by hand") : game).Tap("StartButton");
    }
}
