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
        var period = turn.GetBossPeriod();
        var chests = turn.Content.Tables.ClanBoss.Chests;
        var progress = turn.Account.Hunter;
        if (chests.Count == 0)
            return new() { WasInBattle = true };
        var hunt = turn.FindClan() is { } clan ? turn.GetRecords<ClanHunt>().Find(clan.Id) : null;
        int wounds = hunt?.Total ?? 0;
        int filling = Math.Min(chests.CountFilledChests(wounds), chests.Count - 1);
        return new()
        {
            ChestLevel = filling + 1,
            CurrentChest = chests[filling].Loot,
            NextChest = chests.ElementAtOrDefault(filling + 1)?.Loot ?? [],
            PlayerWounds = hunt?.Wounds.GetValueOrDefault(turn.Account.Id) ?? 0,
            ClanWounds = wounds,
            CurrentChestWounds = filling == 0 ? 0 : chests[filling - 1].Wounds,
            WoundsToNextChest = chests[filling].Wounds,
            WasInBattle = turn.FindClan() == null || turn.HasFoughtBoss(),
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
        turn.GetClan();
        turn.Require(!turn.HasFoughtBoss(), "error_clan_boss_fought");
        var boss = turn.GetBossPeriod().Boss;
        turn.SetPurpose(boss.Id).Pay(boss.Price);
        var plan = turn.Content.CreateBattlePlan(
            boss,
            turn.CreateParty(),
            turn.Account.CreateUid(),
            turn.Random.Next()
        );
        turn.Account.Hunter.Fought = turn.GetBossPeriod().Number;
        turn.Account.Hunter.Battle = plan.Id;
        turn.StartBattle(plan, boss.Price, request.Debug, request.Step);
    }

    [Request(RemoteEventName.clan_collect_chest)]
    static ClanChestLootModel OpenClanChest(Turn turn, SimpleStringDto request)
    {
        int level = turn.Account.Hunter.TakeNextChestLevel();
        turn.Require(level > 0, "error_clan_chest_none");
        turn.Refresh(RemoteEventName.clan_chest);
        var loot = turn.GrantBeyondLimits(turn.RollItems(turn.Content.Tables.ClanBoss.Chests[level - 1].Loot))
            .MergeStacks();
        turn.RememberUntilSeen(loot);
        return new() { ClanChestLoot = loot };
    }

    /// <summary>Adds the wounds of a boss battle to the player's clan, unless the boss's period is over.</summary>
    [EventHandler]
    static void OnBattleEnded(Turn turn, BattleEnded ended)
    {
        RecordActivity(turn);
        if (ended.Result.BattleType == BattleType.CLAN_BOSS)
            turn.RecordBossWounds(turn.IsBossBattleOpen(ended.Result.BattleId) ? ended.Wounds : 0);
    }

    [EventHandler]
    static void OnItemCrafted(Turn turn, ItemCrafted crafted) => RecordActivity(turn);

    /// <summary>Marks the player as active in this period. Only active members get the clan's chest.</summary>
    static void RecordActivity(Turn turn) => turn.Account.Hunter.Played = turn.GetBossPeriod().Number;

    [EventHandler]
    static void OnBattleAborted(Turn turn, BattleAborted aborted)
    {
        if (aborted.BattleId == turn.Account.Hunter.Battle)
            turn.Account.Hunter.Fought = -1;
    }

    /// <summary>
    /// Loads the wounds that the player has inflicted for this clan in the current period. There are none, unless he
    /// was a member before.
    /// </summary>
    [EventHandler]
    static void OnClanJoined(Turn turn, ClanJoined joined)
    {
        if (!turn.Account.IsBot)
            turn.GetOrCreateHunt(turn.GetClan());
        turn.Account.Hunter.Wounds =
            turn.GetRecords<ClanHunt>().Find(joined.Clan)?.Wounds.GetValueOrDefault(turn.Account.Id) ?? 0;
        turn.Refresh(RemoteEventName.clan_chest);
    }

    [EventHandler]
    static void OnClanLeft(Turn turn, ClanLeft left) => turn.Refresh(RemoteEventName.clan_chest);
}
