namespace Korvo.Workshop;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Game.ItemRequests;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// Long routes from the town to windows that random taps would rarely reach. Each route first creates the necessary
/// state by the server's rules, and then taps its buttons as long as they are visible.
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

    /// <summary>Routes that need no preparation.</summary>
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

    /// <summary>Routes with a preparation, by the window that they open if the player has come far enough.</summary>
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

    /// <summary>Picks a random route, which starts in the town.</summary>
    public (string Name, Action Go) PickRandomRoute()
    {
        string place = SimpleRoutes[random.Next(SimpleRoutes.Length)];
        var (window, go) = Routes.ElementAt(random.Next(Routes.Count));
        return random.Next(3) > 0 ? ("visit " + place, () => VisitPlace(place)) : ("on the way to " + window, go);
    }

    void VisitPlace(string place)
    {
        // The testers' menu must not stay open: random taps in it could change the language or the account.
        bool isForTesters = place.StartsWith("QA");
        if (isForTesters)
            game.ToggleTesterMenu();
        TapAll(place);
        if (isForTesters)
            game.ToggleTesterMenu();
    }

    void TapAll(string route)
    {
        foreach (string name in route.Split("; "))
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

    /// <summary>Makes sure that every sword of this kind has a rune, so that the player must give one away.</summary>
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

    /// <param name="button">The button that starts the craft, if it is not forged by hand.</param>
    void Craft(string recipe, string button)
    {
        TapAll($"Craft; tabs/Forge; recipes/{GetIcon(recipe)}");
        if (!Driver.IsVisible(button))
            TapAll("Forge it by hand"); // The checkbox was ticked, so this clears it.
        TapAll(button);
    }

    void OpenImprovedHelmet(string way)
    {
        string icon = game.GiveImprovedItem().ItemIcon;
        TapAll($"Storage; Armour; {icon}; {way}");
    }

    /// <summary>Lets a citizen ask for gear of which the player has only improved items to spare.</summary>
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
                // The citizen may already be there with another request.
                turn.Account.Trades.Open.RemoveAll(trade => trade.CitizenId == caller.Citizen);
                turn.AddTutorialBuyer(caller);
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

    /// <summary>Lets a friend who is online challenge the player to a duel.</summary>
    void ReceiveFriendChallenge()
    {
        int player = game.Get<Player>().ID;
        int friend = game.Pair.RunTurn(turn => turn.Account.Circle.Friends.Find(id => turn.ForPlayer(id).IsOnline()));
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
        catch (Refusal) { } // One of them already has an open challenge, or is in a battle.
        game.Wait(Show);
    }

    /// <summary>
    /// Starts a chain of crafts without the materials. With super premium, they are fetched automatically.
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
        Craft(ChainedSword, "Chain crafting");
    }

    /// <summary>Crafts without the materials. Premium offers to fetch them.</summary>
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
        turn.Pay([
            .. "wood ore plank ingot".Split(' ').Select(id => ItemType.COIN.Of(id, turn.Account.CountItems(id))),
        ]);

    /// <summary>Opens the labyrinth with wounded or dead heroes, and tries to heal one of them.</summary>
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
                turn.Pay(ItemType.COIN.Of("blood", turn.Account.CountItems("blood")));
            turn.Refresh(RemoteEventName.labyrinth_update);
        });
        if (game.Get<LabyrinthController>().LabyrinthEntity.PlayerUnits is [var hero, ..])
            TapAll($"{hero.LocalizedName}; {button}");
    }

    /// <summary>
    /// Moves the squad to a cell of this type, for example one that revives a dead hero or offers a bounty.
    /// </summary>
    void OpenLabyrinthCell(LayrinthCellType kind)
    {
        if (!EnterLabyrinth())
            return;
        game.ReturnToTown();
        if (game.Pair.RunTurn(turn => turn.Account.Labyrinth.Places.Exists(place => place.Kind == kind)))
            game.OpenCellChoice(kind);
    }

    bool EnterLabyrinth()
    {
        game.OpenActivitiesScreen();
        TapAll("step; Enter; Go in");
        return Screen.CurrentNode == "LabyrinthScreenNode";
    }

    /// <summary>Wins a battle at the upper edge of the league, or loses one at the lower edge.</summary>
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
        game.OpenActivitiesScreen();
        TapAll("Arena");
        OpenChest();
        TapAll(Driver.IsVisible("pay") ? "pay" : "Find an opponent");
        if (!Driver.IsVisible("Cancel"))
            return; // The search has not started.
        game.EnterArena();
        if (isUp)
            game.FightUntilResult();
        else
            game.GiveUp();
        OpenChest();
        TapAll("Your league");
    }

    /// <summary>Wins the last battle of the first region.</summary>
    void WinFirstRegion()
    {
        bool isOpen = game.Pair.RunTurn(turn =>
        {
            if (turn.Account.GetMissionState(LastOfFirstLand) == MissionState.Complete)
                return false;
            var missions = turn.Content.Rules.Enemies.Keys.Where(id =>
                id.StartsWith("camp_1_") && id != LastOfFirstLand
            );
            foreach (string mission in missions)
                if (turn.Account.GetMissionState(mission) != MissionState.Complete)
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
            return; // A lesson has brought the player back.
        game.EnterArena().FightUntilResult();
        OpenChest();
        TapAll("On to new lands");
    }

    /// <summary>Lets the server require a registration, as some servers do.</summary>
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
