/*
 * Runs payments, grants, chests, experience, modifiers and portrait purchases on a local server
 * with the small tables built here. The results are checked from three sides: the account's
 * inventory, the list of changes that Pay and Grant return, and the events that reach the client.
 * Most tests act through RunTurn, which hands back the result of the turn, or through GetTurnError
 * for turns that should fail, while SendRequest and Ada.SendRequest go through request handlers.
 * Two request handlers and an event handler of this class take part as well, so a gain of items
 * also changes trophies and can add wood. Expected numbers are derived from the tables, so both
 * have to change together.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using static Korvo.Game.Player.ItemType;
using static Korvo.Remote.RemoteEventName;

/// <summary>Payments and grants, with a few items of each type in tables that only these tests use.</summary>
public sealed class EconomyTests() : ServerFixture(Tables)
{
    /// <summary>
    /// The ids refer to each other across both sets of tables: the chest names coins and recipes,
    /// level 3 unlocks "make_axe", and the portrait "royal" costs "soft". PlayerLevels holds the
    /// total experience at which level 2 and the following ones begin, not the distance between
    /// levels.
    /// </summary>
    static readonly GameContent Tables = new(
        Json.Write(
            new DynamicConfig
            {
                CurrencyTemplate =
                [
                    new() { Id = "soft" },
                    new() { Id = "wood" },
                    new() { Id = "bomb", Type = CurrencyType.Spell },
                ],
                UnitTokenInfos = [new() { Id = "token" }],
                ItemArtifacts =
                [
                    .. Enumerable
                        .Range(1, 3)
                        .Select(step => new ItemArtifactDTO
                        {
                            ID = $"sword{step}",
                            BID = "sword",
                            Rarity = (Rarity)step,
                        }),
                ],
                RuneTemplate = [new() { Id = "rune" }],
                CatalystTemplates = [new() { Id = "catalyst" }],
                ItemSkinTemplate = [new() { Id = "skin" }],
                EnchantmentTemplates = [new() { Id = "charm" }],
                DyeTemplates = [new() { Id = "dye" }],
                CraftBoosterTemplates = [new() { Id = "stone" }],
                TimeScrollTemplates = [new() { Id = "scroll" }],
                PatternTemplates = [new() { Id = "stripes" }],
                CraftRecipes =
                [
                    new() { Id = "make_axe", TemplateId = "make_axe" },
                    new() { Id = "make_bow", TemplateId = "make_bow" },
                ],
                ChestTemplates =
                [
                    new()
                    {
                        // The chest test depends on what this text yields: 10 to 20 "soft", one
                        // recipe that is still unknown, and a sword that is always "sword2". No
                        // wood turns up in the inventory there, although an entry names it.
                        Id = "chest",
                        PossibleLoot =
                            "coin:soft:10:20;coin:wood:x;recipe:make_axe;recipe:make_bow;item:Wpn_Sword:2:2:0:9;",
                    },
                    new() { Id = "pair", PossibleLoot = "catalyst:catalyst:2" },
                ],
                ModifierTemplates =
                [
                    new()
                    {
                        // The three modifiers differ in how they combine and end. "haste"
                        // multiplies and reaches the forge through the target "all", "skill" has
                        // no duration and so stays, and "boost" has a category in which a second
                        // grant prolongs the first instead of adding to it.
                        Id = "haste",
                        TargetId = "all",
                        MathType = ModifierMathType.MULTIPLY,
                        MathValue = 0.5,
                        ActionDuration = 3600,
                    },
                    new()
                    {
                        Id = "skill",
                        TargetId = "forge",
                        MathValue = 20,
                    },
                    new()
                    {
                        Id = "boost",
                        TargetId = "forge",
                        MathValue = 30,
                        ActionDuration = 3600,
                        Category = ModificatorCategory.boost,
                    },
                ],
                UnlockOnLevel = { [3] = [new() { Type = UnlockContentType.Recipe, Id = "make_axe" }] },
            }
        ),
        serverTables: Json.Write(
            new ServerTables
            {
                PlayerLevels = [100, 250, 500, 900],
                LevelRewards = { [2] = [COIN.Of("soft", 7)] },
                Portraits =
                [
                    new() { Id = "plain" },
                    new()
                    {
                        Id = "royal",
                        Requirements = [PLAYER.Of("", 2)],
                        Price = [COIN.Of("soft", 10)],
                    },
                ],
            }
        )
    );

    /// <summary>Replaces the game's own handler. It sells anything for a coin.</summary>
    [Request(craft_start, RepliesWithChanges = true)]
    static CraftStartResultModel Trade(Turn turn, SimpleStringDto request) =>
        new()
        {
            SpentItems = turn.Pay(COIN.Of("soft", 1)),
            AddedItems = turn.Grant(
                request.Data switch
                {
                    "exp" => PLAYER.Of("exp"),
                    "stripes" => SHIELD_PATTERN.Of("stripes"),
                    _ => COIN.Of(request.Data),
                }
            ),
        };

    /// <summary>
    /// The count comes as text from the request and is multiplied into the price before Pay sees
    /// it. The test of invalid payments uses this to send negative and huge counts through the
    /// multiplication.
    /// </summary>
    [Request(buy_in_game_item)]
    static void Buy(Turn turn, SimpleStringDto request) =>
        turn.Pay(new[] { COIN.Of("soft", 4) }.Multiply(long.Parse(request.Data)));

    /// <summary>Gives the player a trophy for each item, and wood for a bomb.</summary>
    [EventHandler]
    static void Count(Turn turn, ItemsGained gained)
    {
        // Trophies serve as a visible counter of gained items: a grant of 5 coins adds 5. Since
        // the handler writes to the account of the turn it is given, the counter also shows which
        // player an event was meant for.
        turn.Account.Info.Trophies += (int)gained.Changes.Sum(change => change.Count);
        // Only the first change is looked at, so the list must not be empty, and a bomb must come
        // first to count. The wood granted here is itself no bomb, so the handler does not set
        // itself off again and again.
        if (gained.Changes[0].TemplateId == "bomb")
            turn.Grant(COIN.Of("wood"));
    }

    /// <summary>
    /// Works for inventory records and for changes alike, and keeps their order. In a list of
    /// changes, a payment has a negative count, such as "soft:-1".
    /// </summary>
    static string Describe(IEnumerable<InventoryItemDto> records) =>
        string.Join(' ', records.Select(record => $"{record.TemplateId}:{record.Count}"));

    /// <summary>
    /// Each read runs a turn of its own, so it shows what earlier turns have left behind. An
    /// emptied stack is still listed, as "soft:0".
    /// </summary>
    string InventoryText => RunTurn(Ada, turn => Describe(turn.Account.Inventory));

    /// <summary>
    /// The last two columns are the inventory after 2 + 1 have been granted, and after 2 of these
    /// have been paid. Types that are kept as pieces show three records of 1, the others one record
    /// that falls from 3 to 1.
    /// </summary>
    [Theory]
    [InlineData(ITEM, "sword2", "sword2:1 sword2:1 sword2:1", "sword2:1")]
    [InlineData(BASE_ITEM, "sword", "sword1:1 sword1:1 sword1:1", "sword1:1")] // in the lowest rarity
    [InlineData(RUNE, "rune", "rune:1 rune:1 rune:1", "rune:1")]
    [InlineData(CATALYST, "catalyst", "catalyst:1 catalyst:1 catalyst:1", "catalyst:1")]
    [InlineData(SKIN, "skin", "skin:1 skin:1 skin:1", "skin:1")]
    [InlineData(ENCHANT_ITEM, "charm", "charm:1 charm:1 charm:1", "charm:1")]
    [InlineData(COIN, "soft", "soft:3", "soft:1")]
    [InlineData(COIN, "token", "token:3", "token:1")]
    [InlineData(DYE, "dye", "dye:3", "dye:1")]
    [InlineData(CRAFT_BOOSTER, "stone", "stone:3", "stone:1")]
    [InlineData(TIME_SCROLL, "scroll", "scroll:3", "scroll:1")]
    [InlineData(SHIELD_PATTERN, "stripes", "stripes:3", "stripes:1")]
    public void Every_item_type_can_be_granted_and_paid(ItemType kind, string id, string withThree, string withOne)
    {
        // The same item is named twice in one call, so both entries have to count: 2 and 1 make 3,
        // in one stack or as three pieces.
        var gained = RunTurn(Ada, turn => turn.Grant(kind.Of(id, 2), kind.Of(id)));
        Assert.Equal(withThree, InventoryText);

        var spent = RunTurn(Ada, turn => turn.Pay(kind.Of(id, 2)));
        Assert.Equal(withOne, InventoryText);

        // Each piece or stack has its own id. What it has gained and lost adds up to what the client has received.
        var received = SimpleBytesModel.Unpack<PlayerDTO>(Ada.GetLastPush(player)).Inventory;
        // Compares the state last pushed to the client with the returned changes, so a change that
        // is missing from either side, or has a different id there, makes the test fail.
        Assert.Equal(received.Select(item => (item.Id, item.Count)), AddUp([.. gained, .. spent]));

        // Without the last one, single pieces are gone, but a stack remains, and is empty.
        RunTurn(Ada, turn => turn.Pay(kind.Of(id)));
        Assert.Equal(kind.IsPiece ? "" : $"{id}:0", InventoryText);

        // A piece that was gained and spent adds up to 1 - 1 = 0 and is dropped, while a stack
        // keeps 3 - 2 = 1. GroupBy returns the ids in the order in which they first appear, which
        // lets the result be compared with the inventory in sequence.
        static IEnumerable<(string Id, long Count)> AddUp(IEnumerable<InventoryItemDto> changes) =>
            changes
                .GroupBy(change => change.Id)
                .Select(sameItem => (Id: sameItem.Key, Count: sameItem.Sum(change => change.Count)))
                .Where(item => item.Count != 0);
    }

    [Fact]
    public void Analytics_report_what_was_spent_and_gained_and_why()
    {
        // The portrait "royal" needs level 2, which begins at 100 experience.
        RunTurn(Ada, turn => turn.Grant(COIN.Of("soft", 50), PLAYER.Of("exp", 100)));
        // The events of the preparation must have arrived before they are counted. A late report
        // about the 50 coins would otherwise land among the expected ones.
        Ada.WaitForEvents();
        int eventCount = Ada.ReceivedEvents.Count;

        Assert.Equal("ok", SendRequest(Ada, craft_start, "wood")); // This class's own handler sells it for a coin.
        Assert.Equal("ok", SendRequest(Ada, profile_change_avatar, "royal"));
        RunTurn(
            Ada,
            turn => turn.SetPurpose("gems_1").Grant(COIN.Of("wood", 2), COIN.Of("wood", 3), ITEM.Of("sword1"))
        );
        Ada.WaitForEvents();

        // Skips what was received before the three actions, and parses only the analytic events,
        // since other news arrives in between.
        var reports = Ada
            .ReceivedEvents.Skip(eventCount)
            .Where(news => news.name == "analytic")
            .Select(news => Json.Read<ServerAnalyticsDto>(news.data));
        (AnalyticType, string Items, string Purpose, string Request)[] expected =
        [
            (AnalyticType.spend, "soft:1", "", "craft_start"),
            (AnalyticType.acquire, "wood:1", "", "craft_start"),
            (AnalyticType.spend, "soft:10", "royal", "profile_change_avatar"),
            // The sword is missing, because only money and materials are reported. Without a request, the purpose is
            // reported twice.
            (AnalyticType.acquire, "wood:5", "gems_1", "gems_1"),
        ];
        Assert.Equal(
            expected,
            reports.Select(report => (report.Command, DescribeItems(report), report.ContextId, report.Context))
        );

        static string DescribeItems(ServerAnalyticsDto report) =>
            string.Join(' ', report.Entities.Select(item => $"{item.Id}:{item.Value}"));
    }

    /// <summary>
    /// Four grants give three changes, because the second "make_axe" is already known and adds
    /// nothing. The wood that the event handler adds for the bomb is not part of the list that this
    /// call returns.
    /// </summary>
    [Fact]
    public void Granted_spells_tokens_and_recipes_have_the_types_the_client_expects() =>
        Assert.Equal(
            [(COIN, SPELL), (TOKEN_RARITY, TOKEN_RARITY), (COIN, RECIPE)],
            RunTurn(
                    Ada,
                    turn => turn.Grant(COIN.Of("bomb"), COIN.Of("token"), RECIPE.Of("make_axe"), RECIPE.Of("make_axe"))
                )
                .Select(got => (got.Types, got.Subtypes))
        );

    /// <summary>
    /// Without a choice, lower rarity goes first, so two swords are "plain" and then "better". A
    /// sword with a rune is taken only if it is chosen, and a locked or worn one not even then.
    /// This is why three swords cannot be paid without a choice although five exist, while choosing
    /// "runed" makes it possible.
    /// </summary>
    [Theory]
    [InlineData(1, Rarity.None, null, "plain")]
    [InlineData(2, Rarity.None, null, "plain better")]
    [InlineData(1, Rarity.Uncommon, null, "better")]
    [InlineData(1, Rarity.None, "runed", "runed")]
    [InlineData(1, Rarity.None, "locked", "plain")]
    [InlineData(1, Rarity.None, "worn", "plain")]
    [InlineData(3, Rarity.None, null, "error_not_enough_items")]
    [InlineData(3, Rarity.None, "runed", "runed plain better")]
    public void A_price_is_paid_with_the_cheapest_items_unless_the_player_chooses(
        int count,
        Rarity lowest,
        string chosen,
        string taken
    )
    {
        var better = CreateSword("better");
        var locked = CreateSword("locked");
        var worn = CreateSword("worn");
        var runed = CreateSword("runed");
        better.TemplateId = "sword2";
        locked.Locked = true;
        worn.Status = ItemStatus.EQUIPPED;
        runed.Customization.Rune = RUNE.Of("rune");
        // "better" is put in first and "plain" last, so a payment that simply followed the order
        // of the inventory would take the wrong sword.
        RunTurn(Ada, turn => turn.Account.Inventory.AddRange([better, locked, worn, runed, CreateSword("plain")]));
        // Stays null if Pay throws, and the comparison below then uses the error instead of the
        // paid ids. One column can thus hold either outcome.
        List<InventoryItemDto> paid = null;
        var price = new ShortItemDtoWithRarity
        {
            Type = BASE_ITEM,
            Id = "sword",
            Value = count,
            MinimalRarity = lowest,
        };
        // The chosen id is passed twice, and must still count as one sword: for a price of three,
        // "runed" is taken once and two others follow. In the rows without a choice, the list
        // holds two nulls, which must not disturb the payment.
        string error = GetTurnError(Ada, turn => paid = turn.Pay([price], [chosen, chosen]));
        Assert.Equal(taken, paid == null ? error : string.Join(' ', paid.Select(change => change.Id)));
        // Spending by id is stricter than paying a price: a locked or worn sword is refused with
        // an error of its own instead of being passed over. Both are still there in every row,
        // since no payment takes them.
        Assert.Equal(
            ["error_item_locked", "error_item_worn", "error_item_not_found"],
            new[] { "locked", "worn", null }.Select(uid => GetTurnError(Ada, t => t.SpendItem(uid)))
        );

        static InventoryItemDto CreateSword(string id) =>
            new()
            {
                Id = id,
                TemplateId = "sword1",
                Count = 1,
            };
    }

    [Fact]
    public void Spending_an_item_frees_its_skin() =>
        RunTurn(
            Ada,
            turn =>
            {
                // The changes come back in the order of the arguments, so the first is the sword
                // and the second the skin.
                var got = turn.Grant(ITEM.Of("sword1"), SKIN.Of("skin"));
                // The changes only tell the ids. The links below must be set on the account's own
                // items, because the payment works on those.
                var sword = turn.Account.GetItem(got[0].Id);
                var skin = turn.Account.GetItem(got[1].Id);
                // The link has two ends that are set by hand here: the sword names the skin by its
                // id, and the skin is marked as equipped. If only the sword disappeared, the skin
                // would stay equipped on nothing.
                sword.Customization.Skins = [new() { SkinUid = skin.Id }];
                skin.Status = ItemStatus.EQUIPPED;
                // The id is passed as the player's choice, so that the payment takes the sword
                // that wears the skin.
                turn.Pay([ITEM.Of("sword1")], [sword.Id]);
                Assert.Equal(ItemStatus.NORMAL, skin.Status);
            }
        );

    [Fact]
    public void Rewards_keep_their_rarity_when_they_are_drawn_or_multiplied()
    {
        // In these tables, "sword3" has the third rarity, and "sword2" the second one.
        var thirdRarity = new ShortItemDtoWithRarity
        {
            Type = BASE_ITEM,
            Id = "sword",
            Value = 1,
            MinimalRarity = (Rarity)3,
        };
        // With 2 as both lowest and highest rarity, only "sword2" can be drawn. The first reward
        // has just a lower bound, but 3 is the highest rarity of a sword in these tables, so it is
        // always "sword3".
        var secondRarity = new ItemTypeRewardItemDto
        {
            Type = ARTIFACT_TYPE,
            Id = "Wpn_Sword",
            Value = 1,
            minRarity = (Rarity)2,
            maxRarity = (Rarity)2,
            maxLevel = 9,
        };
        // Each reward keeps its rarity in fields of its own type, but is handled as a ShortItemDto
        // from here on. Copying only the common fields while drawing or multiplying would lose the
        // rarity, and other swords would appear.
        ShortItemDto[] both = [thirdRarity, secondRarity];

        const float always = 1;
        var drawn = both.Select(item => new ChanceShortItemDto { Item = item, DropChance = always });
        Assert.Equal("sword3:1 sword2:1", Describe(RunTurn(Ada, turn => turn.Grant(drawn))));

        // Each value grows from 1 to 2, and because swords are single pieces, each reward becomes
        // two records of 1.
        var doubled = both.Multiply(2);
        Assert.Equal("sword3:1 sword3:1 sword2:1 sword2:1", Describe(RunTurn(Ada, turn => turn.Grant(doubled))));
    }

    [Fact]
    public void Failed_or_invalid_payments_and_grants_change_nothing()
    {
        // Changes come in the order of the arguments, so index 1 is the wood. Its id is kept
        // because SpendItem takes the id of the stack and not "wood".
        string wood = RunTurn(Ada, turn => turn.Grant(COIN.Of("soft", 10), COIN.Of("wood", 10)))[1].Id;
        // Each price of 6 could be paid from 10 coins, but both together need 12, so equal items
        // must be added up before the check. The wood comes first and is affordable, and must
        // still be there after the failure.
        Assert.Equal(
            "error_no_money",
            GetTurnError(Ada, turn => turn.Pay(COIN.Of("wood", 1), COIN.Of("soft", 6), COIN.Of("soft", 6)))
        );
        Assert.Equal("error_not_enough_items", GetTurnError(Ada, turn => turn.SpendItem(wood, 11)));
        Assert.Equal("error_bad_request", GetTurnError(Ada, turn => turn.SpendItem(wood, -1)));
        Assert.Equal("error_bad_request", GetTurnError(Ada, turn => turn.Grant(COIN.Of("wood", -1))));
        // Runes are single pieces, so this amount would need a record for each of more than two
        // billion.
        Assert.Equal("error_too_much", GetTurnError(Ada, turn => turn.Grant(RUNE.Of("rune", int.MaxValue))));
        // An unknown id shows up as the name of an exception and not as one of the game's own
        // error codes.
        Assert.Equal("ArgumentException", GetTurnError(Ada, turn => turn.Grant(RUNE.Of("none such"))));

        // This class's own handler takes four coins for each piece. Four times the second number would overflow to 0.
        Assert.Equal("error_bad_request", SendRequest(Ada, buy_in_game_item, "-1"));
        // The number itself still fits into a long, so it is parsed without an error, and only the
        // multiplication by four can reveal that it is too large.
        Assert.Equal("error_bad_request", SendRequest(Ada, buy_in_game_item, $"{1L << 62}"));
        // One look at the end covers all the attempts above: whatever one of them had taken or
        // added would show here.
        Assert.Equal("soft:10 wood:10", InventoryText);
    }

    [Fact]
    public void Resources_stop_at_their_limit_but_items_are_always_granted()
    {
        RunTurn(
            Ada,
            turn =>
            {
                turn.Account.Limits.ResourceLimits["wood"] = 10;
                turn.Account.Limits.InventorySizeLimit = 1;
            }
        );
        // The first 8 fit below the limit of 10, and of the second 8 only 2 are left to fill it.
        Assert.Equal(
            "wood:8 wood:2",
            Describe(RunTurn(Ada, turn => turn.Grant(COIN.Of("wood", 8), COIN.Of("wood", 8))))
        );
        // Raises the wood from 10 to 15, so the next grant starts above the limit.
        Assert.Equal("wood:5", Describe(RunTurn(Ada, turn => turn.GrantBeyondLimits(COIN.Of("wood", 5)))));
        // Wood is over its limit now, so it yields no change at all, not even one of 0. Both runes
        // arrive although there is a single slot.
        Assert.Equal("rune:1 rune:1", Describe(RunTurn(Ada, turn => turn.Grant(COIN.Of("wood"), RUNE.Of("rune", 2)))));
        // One slot minus two runes is -1, so the stack of wood does not take up a slot, and the
        // number of free slots may be negative.
        Assert.Equal(-1, RunTurn(Ada, turn => turn.Account.FreeInventorySlots));
    }

    [Fact]
    public void Random_rewards_respect_chance_and_range_and_repeat_with_the_same_seed()
    {
        var chance = new ChanceShortItemDto
        {
            Item = COIN.Of("wood"),
            MinCount = 2,
            MaxCount = 4,
            DropChance = 0.4f,
        };

        // A draw without a result leaves no change, so the length is the number of hits, and the
        // values are the amounts.
        long[] counts = GrantThousandTimes();
        // 1000 draws at 0.4 give 400 on average with a standard deviation of about 15, so 50 to
        // either side is more than three of them. With the fixed seed, the outcome is the same on
        // each run anyway.
        Assert.InRange(counts.Length, 350, 450); // about 40 %
        Assert.Equal([2, 3, 4], counts.Distinct().Order());
        Assert.Equal(counts, GrantThousandTimes());

        long[] GrantThousandTimes()
        {
            // The generator is replaced before each series, so both begin at the same point of the
            // same sequence, even though the inventory differs.
            Server.Game.Random = new(7); // always the same seed
            var changes = RunTurn(Ada, turn => turn.Grant(Enumerable.Repeat(chance, 1000)));
            return [.. changes.Select(change => change.Count)];
        }
    }

    [Fact]
    public void Granted_chests_are_opened_and_shown_and_never_repeat_a_recipe()
    {
        // Each chest contains 10 to 20 coins, a sword, and a recipe that the player does not know yet.
        var got = RunTurn(Ada, turn => turn.Grant(LOOTBOX.Of("chest", 3)));
        // Three chests in one turn give three rewards to show, but the state, the lists and the
        // report are sent once for the whole turn.
        Assert.Equal(
            ["player", "craft_recipe_list", "notification_list", "reward", "reward", "reward", "analytic"],
            Ada.TakeEventNames()
        );
        // The last reward belongs to the third chest. Its changes are also at the end of the
        // returned list, which is why the two can be compared.
        var last = Assert.IsType<ChestRewardContainer>(Json.Read<RewardDto>(Ada.GetLastPush(reward)).RewardContainer);
        Assert.Equal("chest", last.ChestId);

        // There are only two recipes, so the last chest contains only coins and a sword.
        Assert.Equal(Describe(got[^2..]), Describe(last.Reward));
        Assert.Equal(
            ["make_axe", "make_bow"],
            got.Where(change => change.Subtypes == RECIPE).Select(change => change.TemplateId).Order()
        );
        Assert.InRange(GetAmount("soft"), 3 * 10, 3 * 20);
        // The coins of all chests share one stack and the swords stay apart. The recipes appear
        // among the changes, but not in the inventory.
        Assert.Matches("^soft:[0-9]+ sword2:1 sword2:1 sword2:1$", InventoryText);
    }

    [Fact]
    public void Equal_items_in_a_chest_are_shown_as_one_with_a_count()
    {
        RunTurn(Ada, turn => turn.Grant(LOOTBOX.Of("pair", 1)));
        var chest = Assert.IsType<ChestRewardContainer>(Json.Read<RewardDto>(Ada.GetLastPush(reward)).RewardContainer);
        // Only the display is merged: the client is shown one entry with a count of 2, while the
        // inventory keeps two catalysts.
        Assert.Equal(2, Assert.Single(chest.Reward).Count);
        Assert.Equal("catalyst:1 catalyst:1", InventoryText);
    }

    [Theory]
    // Levels 2, 3 and 4 begin at 100, 250 and 500 experience. Level 2 gives 7 coins, and level 3 gives a recipe.
    [InlineData(99, 1, 99, 100, "")]
    [InlineData(100, 2, 0, 250 - 100, "soft:7")]
    [InlineData(260, 3, 260 - 250, 500 - 250, "soft:7")]
    [InlineData(5_000_000_000, 4, int.MaxValue - 500, -1, "soft:7")] // The sum is limited, and level 4 is the last.
    public void Experience_for_several_levels_grants_each_of_them(
        long experience,
        int level,
        int shownExperience,
        int neededForNextLevel,
        string gifts
    )
    {
        // A single grant has to pass several levels. With 260, the levels at 100 and 250 are both
        // reached, which leaves 10 to show and 250 to go until the next level.
        RunTurn(Ada, turn => turn.Grant(PLAYER.Of("exp", experience)));
        // The player starts at level 1, so one event is expected for each level above it, not one
        // for the whole grant.
        Assert.Equal(level - 1, Ada.TakeEventNames().Count(name => name == "player_level_up"));
        var info = SimpleBytesModel.Unpack<PlayerDTO>(Ada.GetLastPush(player)).AccountInfo;
        Assert.Equal(level, info.Level);
        Assert.Equal(shownExperience, info.Exp);
        Assert.Equal(neededForNextLevel, info.ExpMax);

        // The recipe of level 3 is no inventory item, so the text stays "soft:7" there, and the
        // recipe needs the separate check below.
        Assert.Equal(gifts, InventoryText);
        bool hasReachedRecipe = level >= 3;
        Assert.Equal(hasReachedRecipe, RunTurn(Ada, turn => turn.Account.KnowsRecipe("make_axe")));
    }

    [Theory]
    [InlineData("wood", false, Label = "the reply says it all")]
    [InlineData("exp", true, Label = "experience is not an item")]
    [InlineData("token", true, Label = "the client ignores tokens in a reply")]
    [InlineData("stripes", true, Label = "the client ignores patterns in a reply")]
    [InlineData("bomb", true, Label = "an event handler of this class adds wood, which is not in the reply")]
    public void The_full_state_is_pushed_only_if_the_reply_omits_a_change(string bought, bool isStatePushed)
    {
        // Provides the coin that the purchase costs. The events of this grant are skipped next,
        // since its own push of the state would be mistaken for one caused by the purchase.
        RunTurn(Ada, turn => turn.Grant(COIN.Of("soft")));
        Ada.SkipEvents();

        // This class's own handler sells anything for a coin.
        var reply = Ada.SendRequest<CraftStartResultModel>(craft_start, new SimpleStringDto { Data = bought });
        Assert.Equal("soft:-1", Describe(reply.SpentItems));

        // "callback" is the reply, and "player" is the full state.
        string[] expected = isStatePushed ? ["callback", "player"] : ["callback"];
        // Other events, such as analytics, are left out. The order counts too: the reply comes
        // before the full state.
        Assert.Equal(expected, Ada.TakeEventNames().Where(name => name is "callback" or "player"));
    }

    [Fact]
    public void Events_affect_the_right_player_and_only_if_the_turn_succeeds()
    {
        // An event handler of this class gives a trophy for each coin.
        const int coins = 5;
        // The turn belongs to Ada but acts for Bob, so the trophies must reach Bob's account, and
        // Ada's must remain at 0.
        RunTurn(Ada, turn => turn.ForPlayer(Bob.Player.ID).Grant(COIN.Of("soft", coins)));
        GetTurnError(
            Bob,
            turn =>
            {
                // The coins are granted before the turn fails. If the event took effect all the
                // same, Bob would have 105 trophies instead of 5.
                turn.Grant(COIN.Of("soft", 100));
                turn.Require(false);
            }
        );

        Assert.Equal(0, RunTurn(Ada, turn => turn.Account.Info.Trophies));
        Assert.Equal(coins, RunTurn(Bob, turn => turn.Account.Info.Trophies));
    }

    /// <summary>
    /// Passes a base value of 100 through the modifiers that apply to "forge" at the server's
    /// current time, so the result reads like a percentage: 130 means that 30 was added.
    /// </summary>
    double GetSpeed() =>
        RunTurn(
            Ada,
            turn => turn.Account.CurrentModifiers.GetModifiedValue(default, "forge", 0, MathGroup.general, 100)
        );

    [Fact]
    public void Buying_a_boost_twice_doubles_its_duration_but_not_its_effect()
    {
        // One boost adds 30 to the usual speed of 100 for an hour.
        RunTurn(Ada, turn => turn.Grant(MODIFIER.Of("boost")));
        // The hour of the second boost is added to the end of the first, so there is one effect
        // for two hours: still 130 after 1.9 hours, never 160, and 100 once exactly two hours have
        // passed.
        RunTurn(Ada, turn => turn.Grant(MODIFIER.Of("boost")));

        Server.Step(TimeSpan.FromHours(1.9));
        Assert.Equal(100 + 30, GetSpeed());
        Server.Step(TimeSpan.FromHours(0.1));
        Assert.Equal(100, GetSpeed());
    }

    [Fact]
    public void Modifiers_and_premium_expire_on_time()
    {
        string DescribePremium() =>
            RunTurn(
                Ada,
                turn =>
                    $"{(turn.Account.Info.IsPremium ? "on" : "off")}, super {(turn.Account.Info.IsPremiumSuper ? "on" : "off")}"
            );

        const int minutesPerDay = 24 * 60;
        // Premium is granted in minutes, and the count of "haste" is the number of effects that
        // run side by side. Additions come before multiplication: 100 + 20 = 120, times 1 + 2 *
        // 0.5, is 240.
        RunTurn(
            Ada,
            turn =>
                turn.Grant(
                    MODIFIER.Of("haste", 2),
                    MODIFIER.Of("skill"),
                    PREMIUM.Of("premium", 2 * minutesPerDay),
                    SUPER_PREMIUM.Of("super", minutesPerDay)
                )
        );
        // "skill" adds 20 for ever. Each "haste" adds half of the speed for an hour.
        Assert.Equal((100 + 20) * (1 + 2 * 0.5), GetSpeed());
        Assert.Equal("on, super on", DescribePremium());

        // Super premium includes premium and is used up first, so premium lasts for three days.
        Server.Step(TimeSpan.FromDays(2.9));
        // Nobody has asked for this list: the server pushes it when modifiers run out, and only
        // the one without a duration is left.
        Assert.Equal(
            "skill",
            Json.Read<PlayerModifiersClientView>(Ada.GetLastPush(player_modifiers)).modifiers.Single().TemplateId
        );
        Assert.Equal(100 + 20, GetSpeed());
        Assert.Equal("on, super off", DescribePremium());

        // Completes the third day, one of super premium and two of premium. Premium has to end at
        // that moment and not a step later.
        Server.Step(TimeSpan.FromDays(0.1));
        Assert.Equal("off, super off", DescribePremium());
    }

    [Fact]
    public void Only_existing_portraits_and_frames_can_be_chosen()
    {
        // The text comes from the client and other players may see it, so it has to match an id in
        // the tables.
        Assert.Equal("error_no_such_look", SendRequest(Ada, profile_change_avatar, "<b>anything</b>"));

        const string portrait = "plain";
        Assert.Equal("ok", SendRequest(Ada, profile_change_avatar, portrait));
        // The same id was accepted as a portrait just before, so frames must be looked up in a
        // list of their own.
        Assert.Equal("error_no_such_look", SendRequest(Ada, profile_change_frame, portrait));
    }

    [Fact]
    public void A_portrait_must_be_unlocked_and_paid_for()
    {
        // "royal" needs level 2, and costs 10 coins. Level 2 begins at 100 experience, and gives 7 coins.
        Assert.Equal("error_requirements", SendRequest(Ada, profile_change_avatar, "royal"));
        RunTurn(Ada, turn => turn.Grant(PLAYER.Of("exp", 100)));
        Assert.Equal("error_no_money", SendRequest(Ada, profile_change_avatar, "royal"));

        // All portraits are unlocked now, even if they are not paid for.
        Assert.All(
            Json.Read<AccountAvatarData>(Ada.GetLastReceived(profile_customization)).Avatars,
            look => Assert.True(look.IsReceived)
        );

        // Adds the 3 coins that are missing after the 7 from level 2, so that the price takes
        // exactly all of them and leaves an empty stack.
        RunTurn(Ada, turn => turn.Grant(COIN.Of("soft", 10 - 7)));
        Assert.Equal("ok", SendRequest(Ada, profile_change_avatar, "royal"));
        Assert.Equal("royal", SimpleBytesModel.Unpack<PlayerDTO>(Ada.GetLastReceived(player)).AccountInfo.Avatar);
        Assert.Equal("soft:0", InventoryText);
    }
}
