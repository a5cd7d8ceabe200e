namespace Korvo.Workshop;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Game.ItemRequests;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// Long ways from the town, at whose end lies what chance alone would hardly ever find. What must have happened before
/// comes by the server's own rules; then he taps, for as long as he sees what he is to tap.
/// </summary>
public sealed class RandomRoutes(Driver game, Random random)
{
    const string SwordKind = "wpn_sword_warrior_02";
    const string Sword = SwordKind + "_rare";
    const string BetterSword = "merge_wpn_sword_warrior_02_epic";
    const string ChainedSword = "make_sword_1";
    const string NextSword = "make_sword_3";
    const string LastOfFirstLand = "camp_1_11";

    static readonly TimeSpan Moment = TimeSpan.FromSeconds(0.5);
    static readonly TimeSpan Show = TimeSpan.FromSeconds(3);

    /// <summary>Where he needs nothing but to know the way.</summary>
    static readonly string[] SimpleRoutes =
    [
        "Heroes; Hloin; GearSlot #4; Look; DyeChoice; Apply",
        "Heroes; Hloin; GearSlot #1; Look",
        "Heroes; Mira; Level up",
        "School; Research; ring; About the ring",
        "School; Research; icon_rune_ember_1; About the rune",
        "QA; Test scenes",
        "QA; Test scenes; Effects and fighters",
        "Heroes; Hloin; GearSlot #4; Look; DyeChoice; Apply; Yes; GearSlot #4; Look; Standard look",
        "Battle; Arena; Leagues",
        "Battle; step; Enter; Go in",
        "Craft; Forge; Mastery",
        "Craft; Merging; Merge",
        "Storage; Weapons; StoredGear; Sell",
        "Storage; Magic; Runes; StoredRune",
        "Storage; Magic; Charms; StoredEnchantment",
        "Town hall; Workers; face_worker_1",
        "Clan; tabs/Aid; Ask for aid; tabs/Materials; plank",
        "Clan; Change; Change the emblem",
    ];

    /// <summary>Each with the window to which it leads, if the player has come far enough.</summary>
    public IReadOnlyDictionary<string, Action> Routes =>
        field ??= new Dictionary<string, Action>
        {
            ["MergeConfirmPopupView"] = MergeImprovedSwords,
            ["ArtifactConsumptionPopupView"] = ConsumeImprovedSword,
            ["RequestConfirmPopupView"] = SellImprovedItem,
            ["EnchantInsertPopupView"] = () => OpenImprovedHelmet("enchant"),
            ["SellWarningPopupView"] = () => OpenImprovedHelmet("Sell; confirm"),
            ["DuelInvitePopupView"] = ReceiveFriendChallenge,
            ["ComplexGrindLootPopupView"] = CraftWithoutMaterials,
            ["GrindLootPopupView"] = FetchWood,
            ["LabyrinthBuyBloodPopupView"] = () => HealSquad(isFatal: false, hasBlood: false, "Get phoenix blood"),
            ["ResurrectUnitConfirmPopupView"] = () => HealSquad(isFatal: true, hasBlood: true, "Bring back"),
            ["ResurrectUnitPopupView"] = () => OpenLabyrinthCell(LayrinthCellType.resurrection),
            ["AddBountyPopupView"] = () => OpenLabyrinthCell(LayrinthCellType.bounty),
            ["PvPTierChangeScreenView"] = ChangeLeague,
            ["DownloadMainContentWarningPopupView"] = WinFirstRegion,
            ["ForceRegistrationPopupView"] = ForceRegistration,
        };

    /// <summary>One of them, which begins in the town.</summary>
    public (string Name, Action Go) PickRandom()
    {
        string place = SimpleRoutes[random.Next(SimpleRoutes.Length)];
        var (window, go) = Routes.ElementAt(random.Next(Routes.Count));
        return random.Next(3) > 0 ? ("visit " + place, () => VisitPlace(place)) : ("on the way to " + window, go);
    }

    void VisitPlace(string place)
    {
        // He is not to play with all that testers have, for it also changes the game's language and his account.
        bool isForTesters = place.StartsWith("QA");
        if (isForTesters)
            game.ToggleTesterTools();
        TapAll(place);
        if (isForTesters)
            game.ToggleTesterTools();
    }

    void TapAll(string way)
    {
        foreach (string name in way.Split("; "))
        {
            if (!Driver.IsVisible(name))
                return;
            game.Tap(name).Wait(Moment);
        }
    }

    void OpenChest()
    {
        if (!Driver.IsVisible("Open the chest"))
            return;
        game.Tap("Open the chest").Wait(Show);
        TapAll("Collect");
    }

    string GetIcon(string recipe) => game.Get<CraftStorage>().GetRecipeData(recipe)?.ItemIcon;

    /// <summary>No sword of this kind is left that has no rune.</summary>
    void AddRunesToSwords() =>
        game.RunTurn(turn =>
        {
            turn.Grant(ItemType.ITEM.Of(Sword, 2));
            var swords = turn.Account.Inventory.FindAll(item =>
                item.TemplateId?.StartsWith(SwordKind) == true && item.Customization != null
            );
            foreach (var sword in swords)
                sword.Customization.Rune = ItemType.RUNE.Of("rune_ember_1");
            turn.Refresh(RemoteEventName.player);
        });

    void MergeImprovedSwords()
    {
        AddRunesToSwords();
        TapAll($"Craft; Merging; recipes/{GetIcon(BetterSword)}; Merge; brew");
    }

    void ConsumeImprovedSword()
    {
        AddRunesToSwords();
        game.RunTurn(turn =>
            turn.GrantBeyondLimits(
                turn.Config.CraftRecipesMap[NextSword].Ingredients.FindAll(part => part.Type == ItemType.COIN)
            )
        );
        Craft(NextSword, "Craft");
    }

    /// <param name="button">What starts it, if it is not made by hand.</param>
    void Craft(string recipe, string button)
    {
        TapAll($"Craft; tabs/Forge; recipes/{GetIcon(recipe)}");
        if (!Driver.IsVisible(button))
            TapAll("Forge it by hand"); // The box was ticked.
        TapAll(button);
    }

    void OpenImprovedHelmet(string way)
    {
        string icon = game.GiveImprovedItem().ItemIcon;
        TapAll($"Storage; Armour; {icon}; {way}");
    }

    /// <summary>Somebody wants gear of which he can spare nothing but the most precious.</summary>
    void SellImprovedItem()
    {
        string buyer = null;
        game.RunTurn(turn =>
        {
            CityRequestClientView Find() =>
                turn.Account.Trades.Open.Find(trade =>
                    trade is { RequestType: ItemRequestType.buy, Request: [{ Type: ItemType.BASE_ITEM }] }
                );
            var caller = turn.Content.Rules.Quests.Story.Find(quest => quest.Lesson?.Buyer != null).Lesson.Buyer;
            if (Find() == null)
            {
                // He may be there with another wish.
                turn.Account.Trades.Open.RemoveAll(trade => trade.CitizenId == caller.Citizen);
                turn.CallBuyer(caller);
            }
            var trade = Find();
            var wanted = trade.Request[0];
            foreach (var item in turn.Account.Inventory)
                if (turn.Config.TryGetArtifactConfig(item.TemplateId, out var gear) && gear.BID == wanted.Id)
                    item.Locked = true;
            for (long i = 0; i < wanted.Value; i++)
                StorageSetup.GrantImprovedItem(turn, wanted.Id);
            buyer = trade.Uid;
        });
        game.OpenTrade(buyer);
        TapAll("Deal!; Keep it; Deal!; Give it away");
    }

    /// <summary>One who is around challenges him.</summary>
    void ReceiveFriendChallenge()
    {
        int player = game.Get<Player>().ID;
        int friend = game.Pair.RunTurn(turn => turn.Account.Circle.Friends.Find(id => turn.ForPlayer(id).IsAround()));
        if (friend == 0)
            return;
        try
        {
            game.Pair.Server.Game.RunTurn(
                friend,
                turn =>
                    turn.ExecuteRequest(
                        RemoteEventName.try_create_duel_battle,
                        new DuelClientRequestModel { FriendId = player }
                    )
            );
        }
        catch (Refusal) { } // One of them is waiting for an answer already, or fighting.
        game.Wait(Show);
    }

    /// <summary>
    /// Only a master with super premium has his ingredients made, and their materials fetched, on the way.
    /// </summary>
    void CraftWithoutMaterials()
    {
        game.RunTurn(turn =>
        {
            turn.Grant(ItemType.SUPER_PREMIUM.Of("premium_time", 60));
            if (turn.Account.Recipes.Exists(recipe => recipe.TemplateId == ChainedSword))
                turn.AddRecipeUses(ChainedSword, 1000);
            TakeMaterials(turn);
        });
        Craft(ChainedSword, "Craft in a chain");
    }

    /// <summary>A master with premium can have what is missing fetched.</summary>
    void FetchWood()
    {
        game.RunTurn(turn =>
        {
            turn.Grant(ItemType.PREMIUM.Of("premium_time", 60));
            TakeMaterials(turn);
        });
        TapAll("Craft; tabs/Sawmill; recipes/plank; Fetch materials");
    }

    static void TakeMaterials(Turn turn) =>
        turn.Pay([.. "wood ore plank ingot".Split(' ').Select(id => ItemType.COIN.Of(id, turn.Account.Count(id)))]);

    /// <summary>The last fight in the labyrinth was hard.</summary>
    void HealSquad(bool isFatal, bool hasBlood, string button)
    {
        if (!EnterLabyrinth())
            return;
        game.RunTurn(turn =>
        {
            foreach (var hero in turn.Account.Labyrinth.Squad)
                hero.Health = isFatal ? 0 : (hero.Health + 1) / 2;
            if (hasBlood)
                turn.GrantBeyondLimits(ItemType.COIN.Of("blood", 9));
            else
                turn.Pay(ItemType.COIN.Of("blood", turn.Account.Count("blood")));
            turn.Refresh(RemoteEventName.labyrinth_update);
        });
        if (game.Get<LabyrinthController>().LabyrinthEntity.PlayerUnits is [var hero, ..])
            TapAll($"{hero.LocalizedName}; {button}");
    }

    /// <summary>
    /// The squad stands before a place of this kind: where one who has fallen rises again, or where a charm can be
    /// taken along.
    /// </summary>
    void OpenLabyrinthCell(LayrinthCellType kind)
    {
        if (!EnterLabyrinth())
            return;
        game.ReturnToTown();
        if (game.Pair.RunTurn(turn => turn.Account.Labyrinth.Places.Exists(place => place.Kind == kind)))
            game.OpenChoice(kind);
    }

    bool EnterLabyrinth()
    {
        game.OpenActivities();
        TapAll("step; Enter; Go in");
        return Screen.CurrentNode == "LabyrinthScreenNode";
    }

    /// <summary>A victory at the upper edge of his league, or a defeat at the lower.</summary>
    void ChangeLeague()
    {
        bool isUp = random.Next(2) == 0;
        game.RunTurn(turn =>
        {
            foreach (string command in (string[])["arena", "addtotalcoins"])
                HandlerRegistry.Default.Commands[command](turn, []);
            RandomEvents.MoveToLeagueEdge(turn, isUp);
            if (isUp)
                turn.BoostHeroes();
        });
        game.OpenActivities();
        TapAll("Arena");
        OpenChest();
        TapAll(Driver.IsVisible("pay") ? "pay" : "Find an opponent");
        if (!Driver.IsVisible("Cancel"))
            return; // Nobody is being looked for.
        game.EnterArena();
        if (isUp)
            game.FightToTheEnd();
        else
            game.GiveUp();
        OpenChest();
        TapAll("Your league");
    }

    /// <summary>He wins the last battle of the first land.</summary>
    void WinFirstRegion()
    {
        bool isOpen = game.Pair.RunTurn(turn =>
        {
            if (turn.Account.StateOf(LastOfFirstLand) == MissionState.Complete)
                return false;
            var missions = turn.Content.Rules.Enemies.Keys.Where(id =>
                id.StartsWith("camp_1_") && id != LastOfFirstLand
            );
            foreach (string mission in missions)
                if (turn.Account.StateOf(mission) != MissionState.Complete)
                    turn.Grant(ItemType.MISSION.Of(mission, 1));
            turn.GrantBeyondLimits(turn.Content.FindMission(LastOfFirstLand).Price);
            turn.BoostHeroes();
            return true;
        });
        if (!isOpen)
            return;
        game.WaitForIdle().SendMessage("TryStartMission@" + LastOfFirstLand);
        TapAll("prepare_battle.continue".Translate());
        if (Screen.CurrentNode == Driver.Town)
            return; // A lesson has called him back.
        game.EnterArena().FightToTheEnd();
        OpenChest();
        TapAll("On to new lands");
    }

    /// <summary>Some servers want to know from whom a town is.</summary>
    void ForceRegistration()
    {
        game.RunTurn(turn =>
        {
            turn.Account.Info.IsForceRegistration = true;
            turn.Refresh(RemoteEventName.player);
        });
        game.WaitForIdle().ReturnToTown();
    }
}
