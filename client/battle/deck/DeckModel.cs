namespace Korvo.Battle.Model;

using Korvo.Battle.Messenger;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tools;
using Korvo.UI;

/// <summary>The player's cards in a battle: his heroes and spells. The opponent does not get this data.</summary>
public sealed class DeckModel
{
    readonly Player _player;
    readonly DynamicConfig _dynamicConfig;
    readonly UIMessenger _uiMessenger;
    readonly BattleMessenger _battleMessenger;
    readonly BattleUnitSource _battleUnitSource;
    readonly BattleType _battleType;
    readonly CollectionSynchronizer<BattlePlayerSpell, SpellDeckSlotModel> _spellSynchronizer;
    readonly CollectionSynchronizer<BattlePlayerUnit, UnitDeckSlotModel> _unitSynchronizer;

    /// <summary>The heroes in the latest update. A hero who leaves this list keeps his card.</summary>
    readonly List<UnitDeckSlotModel> _unitsPrivate = [];

    /// <summary>Whether the current update has added or removed a card, or changed the values of a hero.</summary>
    bool _isDeckUpdated;

    public DeckModel(
        Player player,
        DynamicConfig dynamicConfig,
        UIMessenger uiMessenger,
        BattleMessenger battleMessenger,
        BattleUnitSource battleUnitSource,
        BattleType battleType
    )
    {
        _player = player;
        _dynamicConfig = dynamicConfig;
        _uiMessenger = uiMessenger;
        _battleMessenger = battleMessenger;
        _battleUnitSource = battleUnitSource;
        _battleType = battleType;
        _spellSynchronizer = new()
        {
            CompareFunc = (record, card) => record.SlotIndex == card.slotIndex,
            AddAction = AddSpell,
            UpdateAction = UpdateSpell,
            RemoveAction = card => _isDeckUpdated |= Spells.Remove(card),
        };
        _unitSynchronizer = new()
        {
            CompareFunc = (record, card) => record.Id == card.Id,
            AddAction = AddUnit,
            UpdateAction = UpdateUnit,
            RemoveAction = card => _isDeckUpdated |= _unitsPrivate.Remove(card),
        };
        battleMessenger.Subscribe<SpellCastedSignal>(cast => AddCastedSpell(cast.SlotIndex, cast.ApproximateTime));
    }

    /// <summary>The player's spells, sorted by slot.</summary>
    public List<SpellDeckSlotModel> Spells { get; } = [];

    /// <summary>The cards of all heroes who have been in an update during this battle, sorted by template.</summary>
    public List<UnitDeckSlotModel> Units { get; } = [];

    /// <summary>The maximum number of heroes on the field.</summary>
    public SpecialReactiveProperty<int> UnitMaxCount { get; } = new(0);

    /// <summary>The heroes on the field, including changes that the server has not confirmed yet.</summary>
    public IEnumerable<UnitDeckSlotModel> Placed => Units.Where(unit => unit.IsOnField.Value);
    public float PlacedPower => Placed.Sum(unit => PowerRules.GetWoundedPower(unit.GearScore, unit.UnitHP.Value));
    public bool HasRoom => Placed.Count() < UnitMaxCount.Value;
    public int PlayerId => _player.ID;

    /// <param name="unitsInBattle">The player's units on the field.</param>
    public void Update(BattlePrivateModel privateModel, IEnumerable<BattleEntity> unitsInBattle = null)
    {
        UnitMaxCount.Value = privateModel.MaxUnits;
        _isDeckUpdated = false; // until one of the synchronizers changes a card

        _spellSynchronizer.Synchronizer(privateModel.Spells ?? [], Spells);
        Spells.Sort();
        ProcessCastingSpells();

        // The server leaves out the heroes on the field. Only their health is known, so all other values become 0.
        List<BattlePlayerUnit> units = [.. privateModel.Units ?? []];
        foreach (var entity in unitsInBattle ?? [])
        {
            float health = entity.HealthMax < 1 ? 0 : (float)entity.Health / entity.HealthMax;
            units.Add(new() { Id = entity.Id, HP = health });
        }
        _unitSynchronizer.Synchronizer(units, _unitsPrivate);

        if (!_isDeckUpdated)
            return;

        _uiMessenger.Raise(UIEvents.UIEventsName.BATTLE_DECK_UPDATED);
        _battleMessenger.RaiseEvent(new DeckUpdated());
    }

    // ---- spells ----

    /// <param name="castTime">Seconds until the spell lands.</param>
    public void AddCastedSpell(int slotIndex, float castTime)
    {
        if (Spells.Find(spell => spell.slotIndex == slotIndex) is not { } card)
            return;

        card.StartCast(castTime);
        ProcessCastingSpells();
    }

    /// <summary>
    /// Counts for each card the running casts of its spell from other slots, because these slots share the spell's count.
    /// </summary>
    public void ProcessCastingSpells()
    {
        foreach (var card in Spells)
        {
            int casts = 0;
            if (!card.IsCasting.Value) // A card that is casting is locked, so it needs no count.
                foreach (var other in Spells)
                    if (other.IsCasting.Value && other.Id == card.Id)
                        casts++;
            card.CastingSpellsCountInOtherSlots.Value = casts;
        }
    }

    void AddSpell(BattlePlayerSpell record)
    {
        var card = new SpellDeckSlotModel
        {
            Id = record.Id,
            slotIndex = record.SlotIndex,
            SpellContainerId = record.SpellConteinerId,
            Spell = _dynamicConfig.GetSpellConfig(record.Id),
            CurrencyConfig = _dynamicConfig.GetCurrencyConfig(record.Id),
        };
        card.Update(record); // The cooldown follows with the next update.
        Spells.Add(card);
        _isDeckUpdated = true;
    }

    static void UpdateSpell(BattlePlayerSpell record, SpellDeckSlotModel card)
    {
        card.Cooldown.Value = record.Cooldown;
        card.Update(record);
    }

    // ---- heroes ----

    void AddUnit(BattlePlayerUnit record)
    {
        var card = Units.Find(unit => unit.Id == record.Id);
        if (card == null)
        {
            card = _battleUnitSource.GetBattleDeckSlotModel(_battleType, record.Id);
            if (card == null)
                return;
            Units.Add(card);
            Units.Sort();
        }

        if (!_unitsPrivate.Contains(card))
            _unitsPrivate.Add(card);
        UpdateUnit(record, card);
        _isDeckUpdated = true;
    }

    void UpdateUnit(BattlePlayerUnit record, UnitDeckSlotModel card)
    {
        bool isChanged =
            card.UnitHP.Value != record.HP
            || card.UnitEnergy.Value != record.Energy
            || card.Raiting.Value != record.Rating;
        _isDeckUpdated |= isChanged;

        card.UnitHP.Value = record.HP;
        card.UnitEnergy.Value = record.Energy;
        card.Raiting.Value = record.Rating;
        card.Scale.Value = record.Scale;
    }
}
