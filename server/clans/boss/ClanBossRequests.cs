namespace Korvo.LocalServer;

/// <summary>
/// The requests about clan bosses. Each member can fight a boss once in its period. He can then open the chest that the
/// clan has filled in an earlier period.
/// </summary>
static class ClanBossRequests
{
    [View(RemoteEventName.clan_chest)]
    static ClanChestModel GetClanChest(Turn turn)
    {
        var chests = turn.Content.Tables.ClanBoss.Chests;
        if (chests.Count == 0)
            return new() { WasInBattle = true }; // so that the client offers no battle

        var period = turn.GetBossPeriod();
        var progress = turn.Account.ClanBoss;
        var clan = turn.FindClan();
        var hunt = turn.GetRecords<ClanHunt>().Find(clan?.Id);
        int clanWounds = hunt?.Total ?? 0;
        int currentIndex = Math.Min(chests.CountFilledChests(clanWounds), chests.Count - 1);
        return new()
        {
            ChestLevel = currentIndex + 1,
            CurrentChest = chests[currentIndex].Loot,
            NextChest = chests.ElementAtOrDefault(currentIndex + 1)?.Loot ?? [],
            PlayerWounds = hunt?.Wounds.GetValueOrDefault(turn.Account.Id) ?? 0,
            ClanWounds = clanWounds,
            // The client needs the wounds at which the clan has begun to fill the current chest.
            CurrentChestWounds = currentIndex == 0 ? 0 : chests[currentIndex - 1].Wounds,
            WoundsToNextChest = chests[currentIndex].Wounds,
            // A player without a clan cannot fight either.
            WasInBattle = clan == null || turn.HasFoughtBoss(),
            CanCollectChest = progress.Chest > 0,
            PreviousChestLevel = progress.Chest,
            Price = period.Boss.Price,
            NextResetTime = period.End.ToUnixTimeSeconds(),
            BossVisualId = period.Boss.Id,
        };
    }

    [Request(RemoteEventName.try_battle_clan_boss_start)]
    static void StartBossBattle(Turn turn, TryBossBattleStartData request)
    {
        turn.Require(turn.FindClan() != null, ServerError.ERROR_NO_CLAN);
        turn.Require(!turn.HasFoughtBoss(), "error_clan_boss_fought");

        var period = turn.GetBossPeriod();
        var price = period.Boss.Price;
        turn.SetPurpose(period.Boss.Id).Pay(price);
        var plan = turn.Content.CreateBattlePlan(
            period.Boss,
            turn.CreateParty(),
            turn.Account.CreateUid(),
            turn.Random.Next()
        );
        turn.Account.ClanBoss.Fought = period.Number;
        turn.Account.ClanBoss.Battle = plan.Id;
        turn.StartBattle(plan, paidPrice: price, isDebug: request.Debug, isStepByStep: request.Step);
    }

    [Request(RemoteEventName.clan_collect_chest)]
    static ClanChestLootModel OpenClanChest(Turn turn, SimpleStringDto request)
    {
        int level = turn.Account.ClanBoss.TakeNextChestLevel();
        turn.Require(level > 0, "error_clan_chest_none");
        turn.Refresh(RemoteEventName.clan_chest);

        var chest = turn.Content.Tables.ClanBoss.Chests[level - 1];
        var loot = turn.GrantBeyondLimits(turn.RollItems(chest.Loot)).MergeStacks();
        turn.RememberUntilSeen(loot); // in case the reply gets lost
        return new() { ClanChestLoot = loot };
    }

    /// <summary>
    /// Adds the wounds of a boss battle to the player's clan, unless the boss's period is over. After any other battle,
    /// the player only counts as active.
    /// </summary>
    [EventHandler]
    static void OnBattleEnded(Turn turn, BattleEnded ended)
    {
        MarkAsActiveForChest(turn);
        if (ended.Result.BattleType != BattleType.CLAN_BOSS)
            return;

        // Also called for 0 wounds, because it refreshes the chest for the player and his clan.
        bool isInTime = turn.IsBossBattleOpen(ended.Result.BattleId);
        turn.RecordBossWounds(isInTime ? ended.BossWounds : 0);
    }

    [EventHandler]
    static void OnItemCrafted(Turn turn, ItemCrafted crafted) => MarkAsActiveForChest(turn);

    /// <summary>Marks the player as active in this period. Only active members get the clan's chest.</summary>
    static void MarkAsActiveForChest(Turn turn) => turn.Account.ClanBoss.Played = turn.GetBossPeriod().Number;

    [EventHandler]
    static void OnBattleAborted(Turn turn, BattleAborted aborted)
    {
        if (aborted.BattleId == turn.Account.ClanBoss.Battle)
            turn.Account.ClanBoss.Fought = -1; // He can fight this boss again.
    }

    /// <summary>
    /// Loads the wounds that the player has inflicted for this clan in the current period. There are none, unless he
    /// was a member before.
    /// </summary>
    [EventHandler]
    static void OnClanJoined(Turn turn, ClanJoined joined)
    {
        // Each clan with a player needs a hunt, even before anybody has wounded the boss. The end of a period only
        // refreshes clans that have one.
        var hunt = turn.Account.IsBot
            ? turn.GetRecords<ClanHunt>().Find(joined.Clan)
            : turn.GetOrCreateHunt(turn.GetClan());
        turn.Account.ClanBoss.Wounds = hunt?.Wounds.GetValueOrDefault(turn.Account.Id) ?? 0;
        turn.Refresh(RemoteEventName.clan_chest);
    }

    [EventHandler]
    static void OnClanLeft(Turn turn, ClanLeft left) => turn.Refresh(RemoteEventName.clan_chest);
}
