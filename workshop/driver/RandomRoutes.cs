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
    const string SwordBaseId = "wpn_sword_warrior_02";
    const string RareSwordId = SwordBaseId + "_rare";
    const string SwordMergeRecipe = "merge_wpn_sword_warrior_02_epic";
    const string ChainRecipe = "make_sword_1";
    const string NextSwordRecipe = "make_sword_3";
    const string LastMissionOfFirstRegion = "camp_1_11";

    static readonly TimeSpan ShortWait = TimeSpan.FromSeconds(0.5);
    static readonly TimeSpan AnimationTime = TimeSpan.FromSeconds(3);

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
            ["LabyrinthBuyBloodPopupView"] = () => HealSquad(areDead: false, hasBlood: false, "Get phoenix blood"),
            ["ResurrectUnitConfirmPopupView"] = () => HealSquad(areDead: true, hasBlood: true, "Bring back"),
            ["ResurrectUnitPopupView"] = () => OpenLabyrinthCell(LayrinthCellType.resurrection),
            ["AddBountyPopupView"] = () => OpenLabyrinthCell(LayrinthCellType.bounty),
            ["PvPTierChangeScreenView"] = ChangeLeague,
            ["DownloadMainContentWarningPopupView"] = WinFirstRegion,
            ["ForceRegistrationPopupView"] = ForceRegistration,
        };

    /// <summary>Picks a random route, which starts in the town.</summary>
    public (string Name, Action Run) PickRandomRoute()
    {
        string place = SimpleRoutes[random.Next(SimpleRoutes.Length)];
        var (window, run) = Routes.ElementAt(random.Next(Routes.Count));
        return random.Next(3) > 0
            ? ("visit " + place, () => FollowSimpleRoute(place))
            : ("on the way to " + window, run);
    }

    void FollowSimpleRoute(string route)
    {
        // The testers' menu must not stay open: random taps in it could change the language or the account.
        bool isForTesters = route.StartsWith("QA");
        if (isForTesters)
            game.ToggleTesterMenu();
        TapRoute(route);
        if (isForTesters)
            game.ToggleTesterMenu();
    }

    void TapRoute(string route)
    {
        foreach (string name in route.Split("; "))
        {
            if (!Driver.IsVisible(name))
                return;
            game.Tap(name).Wait(ShortWait);
        }
    }

    void OpenChest()
    {
        if (!Driver.IsVisible("Open the chest"))
            return;
        game.Tap("Open the chest").Wait(AnimationTime);
        TapRoute("Collect");
    }

    string GetRecipeIcon(string recipe) => game.GetService<CraftStorage>().GetRecipeData(recipe)?.ItemIcon;

    /// <summary>Puts a rune into every sword of this kind, so that the player must give away such a sword.</summary>
    void AddRunesToSwords() =>
        game.RunTurn(turn =>
        {
            turn.Grant(ItemType.ITEM.Of(RareSwordId, 2));
            var swords = turn.Account.Inventory.FindAll(item =>
                item.TemplateId?.StartsWith(SwordBaseId) == true && item.Customization != null
            );
            foreach (var sword in swords)
                sword.Customization.Rune = ItemType.RUNE.Of("rune_ember_1");
            turn.Refresh(RemoteEventName.player);
        });

    void MergeImprovedSwords()
    {
        AddRunesToSwords();
        TapRoute($"Craft; Merging; recipes/{GetRecipeIcon(SwordMergeRecipe)}; Merge; brew");
    }

    void ConsumeImprovedSword()
    {
        AddRunesToSwords();
        game.RunTurn(turn =>
            turn.GrantBeyondLimits(
                turn.Config.CraftRecipesMap[NextSwordRecipe].Ingredients.FindAll(part => part.Type == ItemType.COIN)
            )
        );
        Craft(NextSwordRecipe, "Craft");
    }

    /// <param name="button">The button that starts the craft, if it is not forged by hand.</param>
    void Craft(string recipe, string button)
    {
        TapRoute($"Craft; tabs/Forge; recipes/{GetRecipeIcon(recipe)}");
        if (!Driver.IsVisible(button))
            TapRoute("Forge it by hand"); // The checkbox was ticked, so this clears it.
        TapRoute(button);
    }

    void OpenImprovedHelmet(string route)
    {
        string icon = game.GiveImprovedItem().ItemIcon;
        TapRoute($"Storage; Armour; {icon}; {route}");
    }

    /// <summary>Lets a citizen ask for gear of which the player has only improved items to spare.</summary>
    void SellImprovedItem()
    {
        string buyer = null;
        game.RunTurn(turn =>
        {
            CityRequestClientView FindTrade() =>
                turn.Account.Trades.Open.Find(trade =>
                    trade is { RequestType: ItemRequestType.buy, Request: [{ Type: ItemType.BASE_ITEM }] }
                );

            if (FindTrade() == null)
            {
                var lesson = turn.Content.Tables.Quests.Story.Find(quest => quest.Lesson?.Buyer != null).Lesson;
                // The citizen may already be there with another request.
                turn.Account.Trades.Open.RemoveAll(trade => trade.CitizenId == lesson.Buyer.Citizen);
                turn.AddTutorialBuyer(lesson.Buyer);
            }

            var trade = FindTrade();
            var wanted = trade.Request[0];
            foreach (var item in turn.Account.Inventory)
                if (turn.Config.TryGetArtifactConfig(item.TemplateId, out var gear) && gear.BID == wanted.Id)
                    item.Locked = true;
            for (long i = 0; i < wanted.Value; i++)
                StorageSetup.GrantImprovedItem(turn, wanted.Id);
            buyer = trade.Uid;
        });
        game.OpenTrade(buyer);
        TapRoute("Deal!; Keep it; Deal!; Give it away");
    }

    /// <summary>Lets a friend who is online challenge the player to a duel.</summary>
    void ReceiveFriendChallenge()
    {
        int player = game.GetService<Player>().ID;
        int friend = game.Pair.RunTurn(turn =>
            turn.Account.FriendLists.Friends.Find(id => turn.ForPlayer(id).IsOnline())
        );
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
        game.Wait(AnimationTime);
    }

    /// <summary>
    /// Starts a chain of crafts without the materials. With super premium, they are fetched automatically.
    /// </summary>
    void CraftWithoutMaterials()
    {
        game.RunTurn(turn =>
        {
            turn.Grant(ItemType.SUPER_PREMIUM.Of("premium_time", 60));
            if (turn.Account.Recipes.Exists(recipe => recipe.TemplateId == ChainRecipe))
                turn.IncreaseCraftCount(ChainRecipe, 1000);
            RemoveMaterials(turn);
        });
        Craft(ChainRecipe, "Chain crafting");
    }

    /// <summary>Crafts without the materials. With premium, the game offers to fetch them.</summary>
    void FetchWood()
    {
        game.RunTurn(turn =>
        {
            turn.Grant(ItemType.PREMIUM.Of("premium_time", 60));
            RemoveMaterials(turn);
        });
        TapRoute("Craft; tabs/Sawmill; recipes/plank; Fetch materials");
    }

    static void RemoveMaterials(Turn turn) =>
        turn.Pay([
            .. "wood ore plank ingot".Split(' ').Select(id => ItemType.COIN.Of(id, turn.Account.CountItems(id))),
        ]);

    /// <summary>Opens the labyrinth with wounded or dead heroes, and tries to heal one of them.</summary>
    void HealSquad(bool areDead, bool hasBlood, string button)
    {
        if (!EnterLabyrinth())
            return;
        game.RunTurn(turn =>
        {
            foreach (var hero in turn.Account.Labyrinth.Squad)
                hero.Health = areDead ? 0 : (hero.Health + 1) / 2;
            if (hasBlood)
                turn.GrantBeyondLimits(ItemType.COIN.Of("blood", 9));
            else
                turn.Pay(ItemType.COIN.Of("blood", turn.Account.CountItems("blood")));
            turn.Refresh(RemoteEventName.labyrinth_update);
        });
        if (game.GetService<LabyrinthController>().LabyrinthEntity.PlayerUnits is [var hero, ..])
            TapRoute($"{hero.LocalizedName}; {button}");
    }

    /// <summary>
    /// Moves the squad to a cell of this type, for example one that revives a dead hero or offers a bounty.
    /// </summary>
    void OpenLabyrinthCell(LayrinthCellType cellType)
    {
        if (!EnterLabyrinth())
            return;
        game.ReturnToTown();
        if (game.Pair.RunTurn(turn => turn.Account.Labyrinth.Places.Exists(place => place.Kind == cellType)))
            game.OpenCellChoice(cellType);
    }

    bool EnterLabyrinth()
    {
        game.OpenActivitiesScreen();
        TapRoute("step; Enter; Go in");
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
                turn.MakeHeroesUnbeatable();
        });
        game.OpenActivitiesScreen();
        TapRoute("Arena");
        OpenChest();
        TapRoute(Driver.IsVisible("pay") ? "pay" : "Find an opponent");
        if (!Driver.IsVisible("Cancel"))
            return; // The search has not started.
        game.EnterArena();
        if (isUp)
            game.FightUntilResult();
        else
            game.GiveUp();
        OpenChest();
        TapRoute("Your league");
    }

    /// <summary>Wins the last battle of the first region.</summary>
    void WinFirstRegion()
    {
        bool isOpen = game.Pair.RunTurn(turn =>
        {
            if (turn.Account.GetMissionState(LastMissionOfFirstRegion) == MissionState.Complete)
                return false;
            var missions = turn.Content.Tables.Enemies.Keys.Where(id =>
                id.StartsWith("camp_1_") && id != LastMissionOfFirstRegion
            );
            foreach (string mission in missions)
                if (turn.Account.GetMissionState(mission) != MissionState.Complete)
                    turn.Grant(ItemType.MISSION.Of(mission, 1));
            turn.GrantBeyondLimits(turn.Content.FindMission(LastMissionOfFirstRegion).Price);
            turn.MakeHeroesUnbeatable();
            return true;
        });
        if (!isOpen)
            return;
        game.WaitForIdle().SendUiMessage("TryStartMission@" + LastMissionOfFirstRegion);
        TapRoute("prepare_battle.continue".Translate());
        if (Screen.CurrentNode == Driver.TownNode)
            return; // A lesson has brought the player back.
        game.EnterArena().FightUntilResult();
        OpenChest();
        TapRoute("On to new lands");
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
