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
public abstract class CraftFixture
{
    protected ClientServerPair _pair;
    string _refusal;

    protected SavedGameRunner New => new(this, "new");
    protected SavedGameRunner Middle => new(this, "middle");
    protected SavedGameRunner Late => new(this, "late");

    protected Driver Game => new(_pair);
    protected CraftController Controller => _pair.GetService<CraftController>();
    protected CraftStorage Storage => _pair.GetService<CraftStorage>();
    protected CraftSlot OnlySlot => Assert.Single(Storage.AllActiveCrafts);

    /// <summary>Expects this error, and no other, in the log of the test.</summary>
    protected void ExpectRefusal(string error) => _refusal = error;

    /// <summary>Decides whether the server's next random chances succeed. All later ones fail.</summary>
    protected void SetNextOutcomes(params bool[] outcomes) => _pair.Server.Game.Random = new ScriptedRandom(outcomes);

    protected void ChangeOnServer(Action<Turn> change)
    {
        _pair.RunTurn(change);
        _pair.Step(5);
    }

    protected T QueryServer<T>(Func<Turn, T> query) => _pair.RunTurn(query);

    /// <summary>Counts the player's items on the server. For gear, all rarities count.</summary>
    protected long CountOwned(string itemId) =>
        QueryServer(turn =>
            turn.Account.Inventory.Where(item =>
                    item.TemplateId == itemId
                    || turn.Config.ArtifactsMap.GetValueOrDefault(item.TemplateId)?.BID == itemId
                )
                .Sum(item => item.Count)
        );

    /// <summary>Sets how much of a material the player has.</summary>
    protected void SetMaterial(string material, long count) =>
        ChangeOnServer(turn =>
        {
            turn.Pay(ItemType.COIN.Of(material, turn.Account.CountItems(material)));
            turn.GrantBeyondLimits(ItemType.COIN.Of(material, count));
        });

    protected void RemoveGear(string gear) =>
        ChangeOnServer(turn =>
            turn.Account.Inventory.FindAll(item => item.TemplateId.StartsWith(gear) && item.Status == ItemStatus.NORMAL)
                .ForEach(item => turn.SpendItem(item.Id, item.Count))
        );

    protected CraftDetailedInfo GetCraftInfo(string recipe) =>
        _pair.GetService<ItemHelper>().GetCraftInfo(Storage.GetRecipeData(recipe));

    /// <summary>Starts a craft as the craft screen does.</summary>
    protected void StartCraft(string recipe)
    {
        var plan = GetCraftInfo(recipe);
        var id = Storage.GetRecipeData(recipe).Uid;
        if (plan.IsSimpleCraft)
            Controller.StartCraftItem("", id, plan.GetArtifactUIDs(), null);
        else
            Controller.StartChainCraft(id, plan.GetArtifactUIDs(), null);
        _pair.Step(5);
    }

    /// <summary>Gives the player this many slots, and fills all of them with one recipe.</summary>
    protected void FillSlots(int slots, string recipe) =>
        Game.RunTurn(turn =>
        {
            turn.Account.Limits.CraftSlotLimit = slots;
            for (int i = 0; i < slots; i++)
                turn.ExecuteRequest(RemoteEventName.craft_start, new CraftRequestDto { CraftId = recipe });
            turn.Refresh(RemoteEventName.player);
        });

    /// <summary>Selects a recipe on the craft screen. It must be in the building's first group.</summary>
    protected Driver SelectRecipe(string building, string recipe) =>
        Game.Tap($"tabs/{building}").Tap($"recipes/{Storage.GetRecipeData(recipe).ItemIcon}");

    protected void Wait(double seconds) => _pair.Wait(seconds).Step(5);

    /// <summary>Loses the connection after some frames, and waits until it is back.</summary>
    protected void LoseConnection(int framesUntilLost)
    {
        _pair.Step(framesUntilLost);
        // The server still handles the request, but its reply is lost.
        _pair.Server.Step();
        _pair.Server.IsDown = true;
        _pair.Step(3).Server.IsDown = false;
        _pair.WaitForReconnect();
    }

    /// <returns>Null if the server has refused.</returns>
    protected List<InventoryItemDto> CollectCraft(bool isUnlimited = false)
    {
        List<InventoryItemDto> taken = null;
        Controller.TakeItem(OnlySlot.CraftUid, false, (rewards, _, _, _) => taken = rewards, isUnlimited);
        _pair.Step(5);
        return taken;
    }

    protected List<InventoryItemDto> CraftAndCollect(string recipe)
    {
        StartCraft(recipe);
        Wait(OnlySlot.ElapsedSeconds);
        return CollectCraft();
    }

    /// <summary>Runs a test in a saved game without running crafts, for example <c>Late.Run(() => ...)</c>.</summary>
    protected sealed record SavedGameRunner(CraftFixture Fixture, string SavedGameName)
    {
        bool _isDrawn;

        /// <summary>Slower, but screenshots also show the town.</summary>
        public SavedGameRunner Drawn => this with { _isDrawn = true };

        /// <param name="change">Changes the game's tables.</param>
        public void Run(Action test, Action<DynamicConfig> change = null)
        {
            using var server = change == null ? null : new InProcessServer(content: BuiltContent.CreateVariant(change));
            using var pair = SavedGame.Get(SavedGameName).Load(new ClientServerPair(server, _isDrawn));
            Fixture._pair = pair;
            pair.Server.Game.RunTurn(pair.GuestId, turn => turn.Account.RunningCrafts.Clear());
            pair.StartGame();
            Fixture.SetNextOutcomes();
            test();
            ConsistencyCheck.Check(pair);
            string refusal = Fixture._refusal;
            PlaySession.ThrowOnLoggedErrors(pair, refusal == null ? [] : [refusal]);
            if (refusal != null)
                Assert.Contains(pair.Log, line => line.Contains(refusal));
        }
    }
}
