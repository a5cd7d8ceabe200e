namespace Korvo.Tests.Craft;

using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// A player in his town, without running crafts or lucky chances. After each test, the client and the server must
/// agree.
/// </summary>
public abstract class CraftStage
{
    protected ClientServerPair _pair;
    string _refusal;

    protected SavedTown New => new(this, "new");
    protected SavedTown Middle => new(this, "middle");
    protected SavedTown Late => new(this, "late");

    protected Driver Game => new(_pair);
    protected CraftController Controller => _pair.Get<CraftController>();
    protected CraftStorage Storage => _pair.Get<CraftStorage>();
    protected CraftSlot Slot => Assert.Single(Storage.AllActiveCrafts);

    /// <summary>Expects this error, and no other, in the log of the test.</summary>
    protected void ExpectRefusal(string error) => _refusal = error;

    /// <summary>Decides whether the server's next random chances succeed. All later ones fail.</summary>
    protected void Roll(params bool[] luck) => _pair.Server.Game.Random = new ScriptedRandom(luck);

    protected void Act(Action<Turn> act)
    {
        _pair.RunTurn(act);
        _pair.Step(5);
    }

    protected T Ask<T>(Func<Turn, T> ask) => _pair.RunTurn(ask);

    /// <summary>Counts the player's items on the server. For gear, all rarities count.</summary>
    protected long Owned(string thing) =>
        Ask(turn =>
            turn.Account.Inventory.Where(item =>
                    item.TemplateId == thing
                    || turn.Config.ArtifactsMap.GetValueOrDefault(item.TemplateId)?.BID == thing
                )
                .Sum(item => item.Count)
        );

    /// <summary>Sets how much of a material the player has.</summary>
    protected void Stock(string material, long count) =>
        Act(turn =>
        {
            turn.Pay(ItemType.COIN.Of(material, turn.Account.Count(material)));
            turn.GrantBeyondLimits(ItemType.COIN.Of(material, count));
        });

    protected void Lose(string gear) =>
        Act(turn =>
            turn.Account.Inventory.FindAll(item => item.TemplateId.StartsWith(gear) && item.Status == ItemStatus.NORMAL)
                .ForEach(item => turn.Take(item.Id, item.Count))
        );

    protected CraftDetailedInfo Plan(string recipe) =>
        _pair.Get<ItemHelper>().GetCraftInfo(Storage.GetRecipeData(recipe));

    /// <summary>Starts a craft as the craft screen does.</summary>
    protected void Start(string recipe)
    {
        var plan = Plan(recipe);
        var id = Storage.GetRecipeData(recipe).Uid;
        if (plan.IsSimpleCraft)
            Controller.StartCraftItem("", id, plan.GetArtifactUIDs(), null);
        else
            Controller.StartChainCraft(id, plan.GetArtifactUIDs(), null);
        _pair.Step(5);
    }

    /// <summary>Gives the player this many slots, and fills all of them with one recipe.</summary>
    protected void Fill(int slots, string recipe) =>
        Game.RunTurn(turn =>
        {
            turn.Account.Limits.CraftSlotLimit = slots;
            for (int i = 0; i < slots; i++)
                turn.ExecuteRequest(RemoteEventName.craft_start, new CraftRequestDto { CraftId = recipe });
            turn.Refresh(RemoteEventName.player);
        });

    /// <summary>Selects a recipe on the craft screen. It must be in the building's first group.</summary>
    protected Driver Pick(string building, string recipe) =>
        Game.Tap($"tabs/{building}").Tap($"recipes/{Storage.GetRecipeData(recipe).ItemIcon}");

    protected void Wait(double seconds) => _pair.Wait(seconds).Step(5);

    /// <summary>Loses the connection after some frames, and waits until it is back.</summary>
    protected void Reconnect(int framesUntilLost)
    {
        _pair.Step(framesUntilLost);
        // The server still handles the request, but its reply is lost.
        _pair.Server.Step();
        _pair.Server.IsDown = true;
        _pair.Step(3).Server.IsDown = false;
        _pair.WaitForReconnect();
    }

    /// <returns>Null if the server has refused.</returns>
    protected List<InventoryItemDto> Take(bool isUnlimited = false)
    {
        List<InventoryItemDto> taken = null;
        Controller.TakeItem(Slot.CraftUid, false, (rewards, _, _, _) => taken = rewards, isUnlimited);
        _pair.Step(5);
        return taken;
    }

    protected List<InventoryItemDto> Make(string recipe)
    {
        Start(recipe);
        Wait(Slot.ElapsedSeconds);
        return Take();
    }

    /// <summary>Runs a test in a saved game without running crafts, for example <c>Late.Run(() => ...)</c>.</summary>
    protected sealed record SavedTown(CraftStage Stage, string Game)
    {
        bool _isDrawn;

        /// <summary>Slower, but screenshots also show the town.</summary>
        public SavedTown Drawn => this with { _isDrawn = true };

        /// <param name="change">Changes the game's tables.</param>
        public void Play(Action test, Action<DynamicConfig> change = null)
        {
            using var server = change == null ? null : new InProcessServer(content: BuiltContent.CreateVariant(change));
            using var pair = SavedGame.Get(Game).Load(new ClientServerPair(server, _isDrawn));
            Stage._pair = pair;
            pair.Server.Game.RunTurn(pair.GuestId, turn => turn.Account.RunningCrafts.Clear());
            pair.StartGame();
            Stage.Roll();
            test();
            ConsistencyCheck.Check(pair);
            string refusal = Stage._refusal;
            PlaySession.CheckLogs(pair, refusal == null ? [] : [refusal]);
            if (refusal != null)
                Assert.Contains(pair.Log, line => line.Contains(refusal));
        }
    }
}
