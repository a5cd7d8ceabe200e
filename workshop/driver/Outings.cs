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
public sealed class Outings(Driver game, Random random)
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
    static readonly string[] Places =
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
    public IReadOnlyDictionary<string, Action> Deeds =>
        field ??= new Dictionary<string, Action>
        {
            ["MergeConfirmPopupView"] = MergeAdornedSwords,
            ["ArtifactConsumptionPopupView"] = UseUpAdornedSword,
            ["RequestConfirmPopupView"] = SellTreasure,
            ["EnchantInsertPopupView"] = () => OpenAdornedHelmet("enchant"),
            ["SellWarningPopupView"] = () => OpenAdornedHelmet("Sell; confirm"),
            ["DuelInvitePopupView"] = HearFriend,
            ["ComplexGrindLootPopupView"] = CraftFromNothing,
            ["GrindLootPopupView"] = SendForWood,
            ["LabyrinthBuyBloodPopupView"] = () => NurseWounds(isFatal: false, hasBlood: false, "Get phoenix blood"),
            ["ResurrectUnitConfirmPopupView"] = () => NurseWounds(isFatal: true, hasBlood: true, "Bring back"),
            ["ResurrectUnitPopupView"] = () => FindPlace(LayrinthCellType.resurrection),
            ["AddBountyPopupView"] = () => FindPlace(LayrinthCellType.bounty),
            ["PvPTierChangeScreenView"] = ChangeLeague,
            ["DownloadMainContentWarningPopupView"] = ReachNewLands,
            ["ForceRegistrationPopupView"] = MeetRegistration,
        };

    /// <summary>One of them, which begins in the town.</summary>
    public (string Name, Action Go) Next()
    {
        string place = Places[random.Next(Places.Length)];
        var (window, go) = Deeds.ElementAt(random.Next(Deeds.Count));
        return random.Next(3) > 0 ? ("visit " + place, () => Visit(place)) : ("on the way to " + window, go);
    }

    void Visit(string place)
    {
        // He is not to play with all that testers have, for it also changes the game's language and his account.
        bool isForTesters = place.StartsWith("QA");
        if (isForTesters)
            game.SwitchTools();
        Follow(place);
        if (isForTesters)
            game.SwitchTools();
    }

    void Follow(string way)
    {
        foreach (string name in way.Split("; "))
        {
            if (!Driver.IsSeen(name))
                return;
            game.Tap(name).Wait(Moment);
        }
    }

    void OpenChest()
    {
        if (!Driver.IsSeen("Open the chest"))
            return;
        game.Tap("Open the chest").Wait(Show);
        Follow("Collect");
    }

    string IconOf(string recipe) => game.Get<CraftStorage>().GetRecipeData(recipe)?.ItemIcon;

    /// <summary>No sword of this kind is left that has no rune.</summary>
    void HaveRunesOnSwords() =>
        game.Act(turn =>
        {
            turn.Grant(ItemType.ITEM.Of(Sword, 2));
            var swords = turn.Account.Inventory.FindAll(item =>
                item.TemplateId?.StartsWith(SwordKind) == true && item.Customization != null
            );
            foreach (var sword in swords)
                sword.Customization.Rune = ItemType.RUNE.Of("rune_ember_1");
            turn.Refresh(RemoteEventName.player);
        });

    void MergeAdornedSwords()
    {
        HaveRunesOnSwords();
        Follow($"Craft; Merging; recipes/{IconOf(BetterSword)}; Merge; brew");
    }

    void UseUpAdornedSword()
    {
        HaveRunesOnSwords();
        game.Act(turn =>
            turn.GrantBeyondLimits(
                turn.Config.CraftRecipesMap[NextSword].Ingredients.FindAll(part => part.Type == ItemType.COIN)
            )
        );
        Craft(NextSword, "Craft");
    }

    /// <param name="button">What starts it, if it is not made by hand.</param>
    void Craft(string recipe, string button)
    {
        Follow($"Craft; tabs/Forge; recipes/{IconOf(recipe)}");
        if (!Driver.IsSeen(button))
            Follow("Forge it by hand"); // The box was ticked.
        Follow(button);
    }

    void OpenAdornedHelmet(string way)
    {
        string icon = game.GiveAdorned().ItemIcon;
        Follow($"Storage; Armour; {icon}; {way}");
    }

    /// <summary>Somebody wants gear of which he can spare nothing but the most precious.</summary>
    void SellTreasure()
    {
        string buyer = null;
        game.Act(turn =>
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
                StorageProps.GrantAdorned(turn, wanted.Id);
            buyer = trade.Uid;
        });
        game.OpenTrade(buyer);
        Follow("Deal!; Keep it; Deal!; Give it away");
    }

    /// <summary>One who is around challenges him.</summary>
    void HearFriend()
    {
        int player = game.Get<Player>().ID;
        int friend = game.Pair.Act(turn => turn.Account.Circle.Friends.Find(id => turn.With(id).IsAround()));
        if (friend == 0)
            return;
        try
        {
            game.Pair.Server.Game.Act(
                friend,
                turn =>
                    turn.Ask(RemoteEventName.try_create_duel_battle, new DuelClientRequestModel { FriendId = player })
            );
        }
        catch (Refusal) { } // One of them is waiting for an answer already, or fighting.
        game.Wait(Show);
    }

    /// <summary>
    /// Only a master with super premium has his ingredients made, and their materials fetched, on the way.
    /// </summary>
    void CraftFromNothing()
    {
        game.Act(turn =>
        {
            turn.Grant(ItemType.SUPER_PREMIUM.Of("premium_time", 60));
            if (turn.Account.Recipes.Exists(recipe => recipe.TemplateId == ChainedSword))
                turn.Practise(ChainedSword, 1000);
            TakeMaterials(turn);
        });
        Craft(ChainedSword, "Craft in a chain");
    }

    /// <summary>A master with premium can have what is missing fetched.</summary>
    void SendForWood()
    {
        game.Act(turn =>
        {
            turn.Grant(ItemType.PREMIUM.Of("premium_time", 60));
            TakeMaterials(turn);
        });
        Follow("Craft; tabs/Sawmill; recipes/plank; Fetch materials");
    }

    static void TakeMaterials(Turn turn) =>
        turn.Pay([.. "wood ore plank ingot".Split(' ').Select(id => ItemType.COIN.Of(id, turn.Account.Count(id)))]);

    /// <summary>The last fight in the labyrinth was hard.</summary>
    void NurseWounds(bool isFatal, bool hasBlood, string button)
    {
        if (!EnterLabyrinth())
            return;
        game.Act(turn =>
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
            Follow($"{hero.LocalizedName}; {button}");
    }

    /// <summary>
    /// The squad stands before a place of this kind: where one who has fallen rises again, or where a charm can be
    /// taken along.
    /// </summary>
    void FindPlace(LayrinthCellType kind)
    {
        if (!EnterLabyrinth())
            return;
        game.GoHome();
        if (game.Pair.Act(turn => turn.Account.Labyrinth.Places.Exists(place => place.Kind == kind)))
            game.OpenChoice(kind);
    }

    bool EnterLabyrinth()
    {
        game.OpenActivities();
        Follow("step; Enter; Go in");
        return Sight.Node == "LabyrinthScreenNode";
    }

    /// <summary>A victory at the upper edge of his league, or a defeat at the lower.</summary>
    void ChangeLeague()
    {
        bool isUp = random.Next(2) == 0;
        game.Act(turn =>
        {
            foreach (string command in (string[])["arena", "addtotalcoins"])
                Rulebook.Game.Commands[command](turn, []);
            Fortunes.Approach(turn, isUp);
            if (isUp)
                turn.MakeHeroesMighty();
        });
        game.OpenActivities();
        Follow("Arena");
        OpenChest();
        Follow(Driver.IsSeen("pay") ? "pay" : "Find an opponent");
        if (!Driver.IsSeen("Cancel"))
            return; // Nobody is being looked for.
        game.EnterArena();
        if (isUp)
            game.FightToTheEnd();
        else
            game.GiveUp();
        OpenChest();
        Follow("Your league");
    }

    /// <summary>He wins the last battle of the first land.</summary>
    void ReachNewLands()
    {
        bool isOpen = game.Pair.Act(turn =>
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
            turn.MakeHeroesMighty();
            return true;
        });
        if (!isOpen)
            return;
        game.Rest().Send("TryStartMission@" + LastOfFirstLand);
        Follow("prepare_battle.continue".Translate());
        if (Sight.Node == Driver.Town)
            return; // A lesson has called him back.
        game.EnterArena().FightToTheEnd();
        OpenChest();
        Follow("On to new lands");
    }

    /// <summary>Some servers want to know from whom a town is.</summary>
    void MeetRegistration()
    {
        game.Act(turn =>
        {
            turn.Account.Info.IsForceRegistration = true;
            turn.Refresh(RemoteEventName.player);
        });
        game.Rest().GoHome();
    }
}
