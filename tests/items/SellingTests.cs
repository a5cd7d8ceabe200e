/*
 * Sells and locks items through PlayerController and checks coins, stacks and logged errors once
 * the server has answered. The constructor gives the server account the items in Owned and steps
 * on so that the client receives them, while Market fixes the prices behind the expected sums. The
 * sale theories pass a delegate to CheckSale, which compares the state before and after. The
 * locking tests use Lock, or LockAndWait if they need the reply before they go on. A refused
 * request also calls its callback, and the waiting relies on that.
 */
namespace Korvo.Tests.Items;

using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>Selling and locking, from the player's action to the server and back.</summary>
public sealed class SellingTests : ItemFixture
{
    /// <summary>The swords a and b can be sold. The sword l is locked, and a hero wears w. The helmet h has a skin.</summary>
    const string Owned =
        "a:sword b:sword l:sword:locked w:sword:worn r:rune e:charm c:catalyst s:stone:5 t:scroll:2 h:helmet k:skin:worn";

    /// <summary>
    /// Shared by the tests of this class. The fixed prices keep the expected sums in the theories
    /// independent of the built content.
    /// </summary>
    static readonly GameContent Market = BuiltContent.CreateVariant(config =>
    {
        config.ItemArtifacts.Find(gear => gear.ID == GetId("sword")).Cost[0].Value = 80;
        config.GetRuneConfig(GetId("rune")).SellCost = 70;
        config.GetEnchantmentConfig(GetId("charm")).SellPrice = 340;
        config.CatalystTemplates.Find(catalyst => catalyst.Id == GetId("catalyst")).SellCost = 60;
        config.CraftBoosterTemplates.Find(stone => stone.Id == GetId("stone")).SellCost = 10;
    });

    public SellingTests()
        : base(Market)
    {
        _pair.RunTurn(turn =>
        {
            // Added to what the account already owns, such as the wood that a later test sells.
            // The helmet can be looked up by its id only after this.
            turn.Account.Inventory.AddRange(ParseRecords(Owned));
            turn.Account.GetItem("h").Customization.Skins = [new() { SkinUid = "k", SkinTemplate = GetId("skin") }];
            // The key is the sword's template id without its rarity. A sale must still pay 80 for
            // a sword, whatever this multiplier says.
            turn.Account.PriceMultipliers["wpn_sword_warrior_02"] = 50;
            turn.Refresh(RemoteEventName.player, RemoteEventName.item_price_multipliers);
        });
        _pair.Step(5);
    }

    PlayerController Controller => _pair.GetService<PlayerController>();
    long Coins => _pair.GetService<PlayerCurrencies>().GoldCount;

    /// <summary>A sword costs 80, the rune r 70, the charm e 340, and the catalyst c 60.</summary>
    [Theory]
    [InlineData(nameof(PlayerController.SellItem), "a", 80, null)]
    [InlineData(nameof(PlayerController.SellItems), "a b", 2 * 80, null)]
    [InlineData(nameof(PlayerController.SellRune), "r e", 70 + 340, null)]
    [InlineData(nameof(PlayerController.SellCatalyst), "c", 60, null)]
    [InlineData(nameof(PlayerController.SellItem), "w", 0, "error_item_worn")]
    [InlineData(nameof(PlayerController.SellItems), "a l", 0, "error_item_locked")]
    [InlineData(nameof(PlayerController.SellItems), "a a", 0, "error_item_not_found")]
    [InlineData(nameof(PlayerController.SellItems), "a r", 0, "error_bad_request")] // A rune is no gear.
    [InlineData(nameof(PlayerController.SellItems), "", 0, "error_bad_request")]
    public void A_sale_pays_the_normal_price_or_changes_nothing(string method, string items, long coins, string error)
    {
        var uids = items.Split(' ', StringSplitOptions.RemoveEmptyEntries).ToList();
        // The last arm takes any other name, so a further method needs an arm of its own.
        Action<Action> sell = method switch
        {
            nameof(PlayerController.SellItem) => done => Controller.SellItem(uids.Single(), done),
            nameof(PlayerController.SellItems) => done => Controller.SellItems(uids, done),
            nameof(PlayerController.SellRune) => done => Controller.SellRune(uids, done),
            _ => done => Controller.SellCatalyst(uids, done),
        };
        CheckSale(sell, coins, error);
    }

    /// <summary>
    /// The stack s holds five stones at 10 coins, so three of them pay 30, while six are more than
    /// there are.
    /// </summary>
    [Theory]
    [InlineData("s", 3, 3 * 10, null)]
    [InlineData("s", 6, 0, "error_not_enough_items")]
    [InlineData("s", -1, 0, "error_bad_request")]
    [InlineData("a", 1, 0, "error_bad_request")] // A sword has no count.
    [InlineData("wood", 1, 0, "error_item_not_found")] // This is not the id of the item, but of its template.
    [InlineData("t", 1, 0, "error_not_for_sale")]
    public void A_partial_sale_pays_the_normal_price_or_changes_nothing(
        string item,
        int count,
        long coins,
        string error
    ) => CheckSale(done => Controller.SellCurrency(item, count, done), coins, error);

    /// <summary>
    /// Takes the coins and stacks before the sale, and the difference in coins inside the callback,
    /// so the new balance must have arrived by the time of the reply.
    /// </summary>
    void CheckSale(Action<Action> sell, long coins, string error)
    {
        long before = Coins;
        string stacks = DescribeStacks();
        // Null means that no reply has come; a refused sale sets it to 0, which ends the wait as
        // well.
        long? paid = null;
        sell(() => paid = Coins - before);
        _pair.WaitUntil(() => paid != null, "the reply");

        Assert.Equal(coins, paid);
        Assert.Equal(error, Errors.FirstOrDefault());
        // Works in both directions: with an error the stacks must be the same as before, and
        // without one they must differ.
        Assert.Equal(error != null, stacks == DescribeStacks());
        ConsistencyCheck.Check(_pair);
    }

    [Fact]
    public void Materials_can_be_sold_and_selling_gear_returns_its_skin()
    {
        const string helmetWithSkin = "h";
        var wood = Storage.GetItem("wood");
        var before = Coins;
        // One piece stays behind, so that the stack can still be read after the sale.
        int sold = (int)wood.ItemCount - 1;
        Controller.SellCurrency(wood.Uid, sold, null);
        Controller.SellItem(helmetWithSkin, null);
        // No callbacks were passed, so the test steps on for a while instead of waiting for a
        // reply.
        _pair.Step(5);

        Assert.Equal(1, wood.ItemCount);
        long price = ItemPrices.GetSellPrice(Config, ItemType.COIN, "wood");
        // Both sales have changed the balance by now. The helmet's share is the cost of a new one
        // made from the same template.
        Assert.Equal(sold * price + CreateGear("helmet").CostValue, Coins - before);
        Assert.Equal(1, Storage.GetSkinCount(GetId("skin")));
    }

    void Lock(ItemType type, List<string> uids, Action onComplete) =>
        Controller.ChangeLockItemStatus(uids, isNeedlock: true, type, onComplete);

    void LockAndWait(ItemType type, params List<string> uids)
    {
        bool isComplete = false;
        Lock(type, uids, () => isComplete = true);
        _pair.WaitUntil(() => isComplete, "the reply");
        ConsistencyCheck.Check(_pair);
    }

    [Fact]
    public void Swords_that_are_locked_join_the_stack_of_locked_swords()
    {
        // Kept to show that a and b join this very object and not a new stack.
        var lockedSwords = Storage.GetItemByUid("l");
        Assert.Equal(1, lockedSwords.ItemCount);

        LockAndWait(ItemType.ITEM, "a", "b");
        Assert.Same(lockedSwords, Storage.GetItemByUid("a"));
        Assert.True(lockedSwords.IsLocked);
        Assert.Equal(1 + 2, lockedSwords.ItemCount);
    }

    [Fact]
    public void Stones_are_locked_as_a_whole_stack()
    {
        var stones = Storage.GetItemByUid("s");
        long count = stones.ItemCount;
        Assert.True(count > 1);

        LockAndWait(ItemType.CRAFT_BOOSTER, "s");
        // Looked up again, so the test does not depend on the stack object being kept when its
        // lock changes.
        stones = Storage.GetItemByUid("s");
        Assert.True(stones.IsLocked);
        Assert.Equal(count, stones.ItemCount);
    }

    [Fact]
    public void If_one_of_the_items_to_lock_is_missing_none_is_locked()
    {
        const string rune = "r";
        LockAndWait(ItemType.RUNE, rune, "missing");
        Assert.False(Storage.GetItemByUid(rune).IsLocked);
    }

    [Fact]
    public void Requests_to_lock_items_that_are_sent_at_once_each_get_a_reply()
    {
        // Collects names in the order of the replies, which must match the order in which the
        // three requests were sent.
        var completed = new List<string>();
        Lock(ItemType.ITEM, ["a", "b"], () => completed.Add("swords"));
        Lock(ItemType.CRAFT_BOOSTER, ["s"], () => completed.Add("stones"));
        Lock(ItemType.RUNE, ["r", "missing"], () => completed.Add("refused"));
        _pair.WaitUntil(() => completed.Count == 3, "the replies");

        Assert.Equal(["swords", "stones", "refused"], completed);

        // One sword was already locked. The rune is not, because its request was refused.
        Assert.Equal(
            [(1 + 2, true), (5, true), (1, false)],
            new[] { "a", "s", "r" }.Select(Storage.GetItemByUid).Select(item => (item.ItemCount, item.IsLocked))
        );
        ConsistencyCheck.Check(_pair);
    }
}
