namespace Korvo.Tests.Items;

using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>Selling and locking, from the player's action to the server and back.</summary>
public sealed class SellingTests : ItemFixture
{
    const string Owned =
        "a:sword b:sword l:sword:locked w:sword:worn r:rune e:charm c:catalyst s:stone:5 t:scroll:2 h:helmet k:skin:worn";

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
            turn.Account.Inventory.AddRange(ParseRecords(Owned));
            turn.Account.GetItem("h").Customization.Skins = [new() { SkinUid = "k", SkinTemplate = GetId("skin") }];
            turn.Account.PriceMultipliers["wpn_sword_warrior_02"] = 50;
            turn.Refresh(RemoteEventName.player, RemoteEventName.item_price_multipliers);
        });
        _pair.Step(5);
    }

    PlayerController Controller => _pair.GetService<PlayerController>();
    long Coins => _pair.GetService<PlayerCurrencies>().GoldCount;

    [Theory]
    [InlineData("item", "a", 80, null)]
    [InlineData("pack", "a b", 160, null)]
    [InlineData("rune", "r e", 410, null)]
    [InlineData("catalyst", "c", 60, null)]
    [InlineData("3", "s", 30, null)]
    [InlineData("item", "w", 0, "error_item_worn")]
    [InlineData("pack", "a l", 0, "error_item_locked")]
    [InlineData("pack", "a a", 0, "error_item_not_found")]
    [InlineData("pack", "a r", 0, "error_bad_request")]
    [InlineData("pack", "", 0, "error_bad_request")]
    [InlineData("6", "s", 0, "error_not_enough_items")]
    [InlineData("-1", "s", 0, "error_bad_request")]
    [InlineData("1", "a", 0, "error_bad_request")]
    [InlineData("1", "wood", 0, "error_item_not_found")]
    [InlineData("1", "t", 0, "error_not_for_sale")]
    public void A_sale_pays_the_normal_price_or_changes_nothing(string how, string what, long coins, string error)
    {
        var before = Coins;
        var stacks = DescribeStacks();
        var uids = what.Split(' ', StringSplitOptions.RemoveEmptyEntries).ToList();
        long? paid = null;
        void Done() => paid = Coins - before;
        if (how == "item")
            Controller.SellItem(what, Done);
        else if (how == "pack")
            Controller.SellItems(uids, Done);
        else if (how == "rune")
            Controller.SellRune(uids, Done);
        else if (how == "catalyst")
            Controller.SellCatalyst(uids, Done);
        else
            Controller.SellCurrency(what, int.Parse(how), Done);
        _pair.WaitUntil(() => paid != null, "the reply");

        Assert.Equal(coins, paid);
        Assert.Equal(error, Errors.FirstOrDefault());
        Assert.Equal(error != null, stacks == DescribeStacks());
        ConsistencyCheck.Check(_pair);
    }

    [Fact]
    public void Materials_can_be_sold_and_selling_gear_returns_its_skin()
    {
        var wood = Storage.GetItem("wood");
        var before = Coins;
        int sold = (int)wood.ItemCount - 1;
        Controller.SellCurrency(wood.Uid, sold, null);
        Controller.SellItem("h", null);
        _pair.Step(5);
        Assert.Equal(1, wood.ItemCount);
        long price = ItemPrices.GetSellPrice(Config, ItemType.COIN, "wood");
        Assert.Equal(sold * price + CreateGear("helmet").CostValue, Coins - before);
        Assert.Equal(1, Storage.GetSkinCount(GetId("skin")));
    }

    [Fact]
    public void Locking_affects_whole_stacks_and_each_request_gets_its_own_reply()
    {
        var completed = new List<string>();
        Controller.ChangeLockItemStatus(["a", "b"], true, ItemType.ITEM, () => completed.Add("swords"));
        Controller.ChangeLockItemStatus(["s"], true, ItemType.CRAFT_BOOSTER, () => completed.Add("stones"));
        Controller.ChangeLockItemStatus(["r", "lost"], true, ItemType.RUNE, () => completed.Add("rune"));
        _pair.WaitUntil(() => completed.Count == 3, "the replies");

        Assert.Equal(["swords", "stones", "rune"], completed);
        Assert.Equal(
            [(3, true), (5, true), (1, false)],
            new[] { "a", "s", "r" }.Select(Storage.GetItemByUid).Select(item => (item.ItemCount, item.IsLocked))
        );
        ConsistencyCheck.Check(_pair);
    }
}
