namespace Korvo.Battle.Model;

using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>
/// The card of a spell in one slot of the deck. Slots with the same spell share its count. A cast begins when the server
/// has accepted it, and ends about a second later, when it has landed on the screen and the new count has arrived there.
/// </summary>
public sealed class SpellDeckSlotModel : BaseDeckSlotModel
{
    const float NoCooldown = 0.001f;

    public string SpellContainerId;
    public int slotIndex;
    public PlayerSpellDTO Spell;
    public CurrencyTemplateDto CurrencyConfig;
    public DateTimeOffset StartCastTime;

    public SpellDeckSlotModel()
    {
        Type = DeckSlotType.Spell;
        Cooldown.Subscribe(_ => UpdateCanCast());
        IsCasting.Subscribe(_ => UpdateCanCast());
        ApproximateCastTime.Subscribe(_ => UpdateShowCastTime());
    }

    public SpecialReactiveProperty<int> Count { get; } = new(0);
    public SpecialReactiveProperty<int> CastingSpellsCountInOtherSlots { get; } = new(0);

    /// <summary>Whether the server has accepted a cast that has not landed on the screen yet.</summary>
    public SpecialReactiveProperty<bool> IsCasting { get; } = new(false);

    /// <summary>The same as <see cref="IsCasting"/>, not only in boss battles.</summary>
    [Unused]
    public bool IsCastedForBossBattleFix => IsCasting.Value;

    /// <summary>Whether the card is neither cooling down nor casting. It can still be empty or useless.</summary>
    public SpecialReactiveProperty<bool> IsCanCast { get; } = new(false);

    /// <summary>Whether the spell is useless, because it only heals, and the fight is too old for healing.</summary>
    public SpecialReactiveProperty<bool> IsUsed { get; } = new(false);

    /// <summary>Whether the card is covered, because the spell is useless or used up.</summary>
    public SpecialReactiveProperty<bool> ShowUsedState { get; } = new(false);

    /// <summary>The unscaled seconds from the start of the cast until the spell lands.</summary>
    public SpecialReactiveProperty<float> ApproximateCastTime { get; } = new(0);
    public SpecialReactiveProperty<bool> NeedShowCastTime { get; } = new(false);

    public int ItemLevel => CurrencyConfig?.Level ?? 0;
    public Rarity Rarity => Rarity.Common;

    /// <summary>The count, without the spells that are being cast from other slots.</summary>
    public int AvailableCount => Count.Value - CastingSpellsCountInOtherSlots.Value;
    public bool CastTimeIsEnd => (Clock.WallClock.GetUtcNow() - StartCastTime).TotalSeconds > ApproximateCastTime.Value;

    /// <summary>Whether the count has changed since the cast began.</summary>
    bool _isCountUpdated;

    public void UpdateCanCast() => IsCanCast.Value = Cooldown.Value < NoCooldown && !IsCasting.Value;

    public void UpdateShowCastTime() => NeedShowCastTime.Value = ApproximateCastTime.Value > 0;

    public override int CompareTo(BaseDeckSlotModel other) =>
        other is SpellDeckSlotModel spell ? slotIndex.CompareTo(spell.slotIndex) : base.CompareTo(other);

    /// <summary>Called when the server has accepted a cast.</summary>
    internal void StartCast(float seconds)
    {
        IsCasting.Value = true;
        ApproximateCastTime.Value = seconds;
        StartCastTime = Clock.WallClock.GetUtcNow();
        _isCountUpdated = false;
    }

    internal void Update(BattlePlayerSpell record)
    {
        IsUsed.Value = record.IsUsed;
        _isCountUpdated |= record.Count != Count.Value;
        Count.Value = Math.Max(0, record.Count);

        bool hasLanded = CastTimeIsEnd || record.IsUsed;
        if (IsCasting.Value && _isCountUpdated && hasLanded)
            EndCast();

        ShowUsedState.Value = IsUsed.Value || Count.Value == 0;
    }

    void EndCast()
    {
        IsCasting.Value = false;
        ApproximateCastTime.Value = 0;
    }
}
