namespace Korvo.Battle.Model;

using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>
/// The two logs of a battle: <see cref="BattleLog"/> lists all hits, and <see cref="RoundBattleLogs"/> contains the
/// server's totals for each round.
/// </summary>
public sealed class BattleLogsModel : IInitializable
{
    readonly BattleInviteCallbackModel _inviteCallbackModel;
    readonly DeckModel _deckModel;
    readonly ItemFactory _itemFactory;
    long _battleStartTime;

    /// <summary>Counted from 0, like the rounds in the server's records.</summary>
    int _currentRound;

    public BattleLogsModel(
        BattleInviteCallbackModel invite,
        BattleMessenger battleMessenger,
        RemoteBattleModel battleModel,
        ItemFactory itemFactory
    )
    {
        _inviteCallbackModel = invite;
        _deckModel = battleModel.DeckModel;
        _itemFactory = itemFactory;
        battleMessenger.Subscribe<UpdateBattleModelSignal>(AddBattleUpdate);
    }

    /// <summary>All hits in chronological order, with a <see cref="RoundLog"/> at the start of each round.</summary>
    public List<BattleLog> BattleLog { get; } = [];

    /// <summary>The rounds so far: the headings in the log of hits, and the tabs for the totals.</summary>
    public List<RoundLog> RoundLogs { get; } = [];

    /// <summary>The server's totals: one entry per round for each of the player's heroes and spells.</summary>
    public List<BattleRoundLog> RoundBattleLogs { get; } = [];

    /// <summary>Whether there are totals to show.</summary>
    public bool IsShowClientsLogs => RoundBattleLogs.Count > 0;

    /// <summary>The round whose totals are shown, counted from 1.</summary>
    public int SelectedRound { get; set; } = 1;

    /// <summary>The totals of the selected round, first the heroes and then the spells.</summary>
    public List<BattleRoundLog> SelectedRoundBattleLogs =>
        [.. RoundBattleLogs.Where(log => log.Round == SelectedRound).Order()];

    public void Initialize()
    {
        _battleStartTime = Clock.WallClock.GetTimestamp();
        _currentRound = _inviteCallbackModel.RoundNumber;
        AddRound();
    }

    /// <summary>Marks the tab of the selected round. Call this after a change of <see cref="SelectedRound"/>.</summary>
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

    /// <summary>
    /// Returns the unit's name in the colour of its side. Spells have no unit: the player casts them.
    /// </summary>
    string GetColoredName(BattleEntity unit)
    {
        if (unit == null)
            return "battle_log.player".Translate();
        string color = unit.TeamSide == _inviteCallbackModel.Team ? "green" : "red";
        return $"<color={color}>{(unit.Name ?? "").Translate()}</color>"; // The name is a text key.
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

        var item = new ShortItemDto { Type = ItemType.COIN, Id = entry.TemplatedId }; // Spells are currencies.
        if (_itemFactory.GetItem(item) is not SpellItem spell)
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
