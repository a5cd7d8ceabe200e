namespace Korvo.Battle.Model;

using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>The log of a battle: all hits, and the server's totals for each round.</summary>
public sealed class BattleLogsModel : IInitializable, IDisposable
{
    readonly BattleInviteCallbackModel _inviteCallbackModel;
    readonly BattleMessenger _battleMessenger;
    readonly DeckModel _deckModel;
    readonly ItemFactory _itemFactory;
    long _battleStartTime;
    int _currentRound;

    public BattleLogsModel(
        BattleInviteCallbackModel invite,
        BattleMessenger battleMessenger,
        RemoteBattleModel battleModel,
        ItemFactory itemFactory
    )
    {
        _inviteCallbackModel = invite;
        _battleMessenger = battleMessenger;
        _deckModel = battleModel.DeckModel;
        _itemFactory = itemFactory;
        battleMessenger.Subscribe<UpdateBattleModelSignal>(AddBattleUpdate);
    }

    /// <summary>All hits in chronological order, with a <see cref="RoundLog"/> at the start of each round.</summary>
    public List<BattleLog> BattleLog { get; } = [];
    public List<RoundLog> RoundLogs { get; } = [];

    /// <summary>The server's totals: one entry per round for each of the player's heroes and spells.</summary>
    public List<BattleRoundLog> RoundBattleLogs { get; } = [];
    public bool IsShowClientsLogs => RoundBattleLogs.Count > 0;

    /// <summary>The round whose totals are shown, counted from 1.</summary>
    public int SelectedRound { get; set; } = 1;

    public List<BattleRoundLog> SelectedRoundBattleLogs =>
        [.. RoundBattleLogs.Where(log => log.Round == SelectedRound).Order()];

    public void Initialize()
    {
        _battleStartTime = Clock.WallClock.GetTimestamp();
        _currentRound = _inviteCallbackModel.RoundNumber;
        AddRound();
    }

    public void Dispose() => _battleMessenger.Unsubscribe<UpdateBattleModelSignal>(AddBattleUpdate);

    public void UpdateRoundLogs()
    {
        foreach (var round in RoundLogs)
            round.IsSelected = round.Round == SelectedRound;
    }

    // ---- the log of hits ----

    /// <summary>
    /// Adds a heading for the current round. A player who joins late also gets entries in <see cref="RoundLogs"/> for
    /// the rounds that he missed.
    /// </summary>
    void AddRound()
    {
        while (RoundLogs.Count <= _currentRound)
            RoundLogs.Add(new(RoundLogs.Count + 1));
        BattleLog.Add(RoundLogs[_currentRound]);
    }

    void AddBattleUpdate(UpdateBattleModelSignal signal)
    {
        var snapshot = signal.BattleUpdate;
        if (snapshot.fire is not { Count: > 0 })
            return;

        if (snapshot.CurrentStep != _currentRound)
        {
            _currentRound = snapshot.CurrentStep;
            AddRound();
        }

        var time = Clock.WallClock.GetElapsedTime(_battleStartTime);
        foreach (var fire in snapshot.fire)
        {
            if (fire.dmgs is not { Length: > 0 })
                continue;

            string attacker = GetColoredName(FindEntity(fire.ownerId));
            foreach (var damage in fire.dmgs)
            {
                var target = FindEntity(damage.Target ?? fire.targetId);
                BattleLog.Add(
                    new AttackLog
                    {
                        Time = $"{time.Minutes} : {time.Seconds}:",
                        Attacker = attacker,
                        Target = GetColoredName(target),
                        Damage = damage.Damage + damage.DamageMagic,
                        Heal = damage.Heal,
                        IsDodge = damage.IsDodge,
                        AbilityName = string.IsNullOrEmpty(fire.spellVisualId) ? fire.auraVisualId : fire.spellVisualId,
                        TargetHP = target?.Health ?? -1,
                        TargetMaxHP = target?.HealthMax ?? -1,
                    }
                );
            }
        }

        BattleEntity FindEntity(string id) => snapshot.entities.Find(entity => entity.Id == id);
    }

    string GetColoredName(BattleEntity unit)
    {
        if (unit == null)
            return "battle_log.player".Translate();
        string color = unit.TeamSide == _inviteCallbackModel.Team ? "green" : "red";
        return $"<color={color}>{(unit.Name ?? "").Translate()}</color>";
    }

    // ---- the server's totals ----

    /// <summary>Replaces the totals with new ones from the server.</summary>
    public void AddClientLogs(BattleClientLogsModel logs)
    {
        RoundBattleLogs.Clear();
        foreach (var entry in logs.BattleLogs ?? [])
        {
            var log = entry.LogType == BattleLogType.Unit ? CreateHeroLog(entry) : CreateSpellLog(entry);
            if (log != null)
                RoundBattleLogs.Add(log);
        }
    }

    BattleRoundLog CreateHeroLog(BattleClientLogsModel.LogModel entry)
    {
        if (entry.GetTeamAttitude(_inviteCallbackModel.Team) != TeamAttitude.Friendly)
            return null;
        if (_deckModel.Units.Find(unit => unit.Id == entry.Id) is not { } hero)
            return null;

        return new UnitRoundBattleLog
        {
            PlayerId = entry.PlayerId,
            Round = entry.Round + 1,
            LogType = BattleLogType.Unit,
            Unit = hero,
            TotalDamageDealt = entry.TotalDamageDealt,
            TotalDamageGained = entry.TotalDamageGained,
            UnitHP = (float)entry.UnitHp / Math.Max(entry.UnitMaxHp, 1),
        };
    }

    BattleRoundLog CreateSpellLog(BattleClientLogsModel.LogModel entry)
    {
        if (entry.PlayerId != _deckModel.PlayerId)
            return null;

        var cast = new ShortItemDto { Type = ItemType.COIN, Id = entry.TemplatedId };
        if (_itemFactory.GetItem(cast) is not SpellItem spell)
            return null;

        return new SpellRoundBattleLog
        {
            PlayerId = entry.PlayerId,
            Round = entry.Round + 1,
            LogType = BattleLogType.Spell,
            spell = spell,
            TotalDamageDealt = entry.TotalDamageDealt,
            TargetCount = entry.TargetCount,
            UseCount = entry.UseCount,
            SpellLogType = spell.LogDescriptionType,
        };
    }
}
