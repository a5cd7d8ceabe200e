namespace Korvo.Battle.Model;

using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>The card of a spell in one slot of the deck. Slots with the same spell share its count.</summary>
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
    public SpecialReactiveProperty<bool> IsCanCast { get; } = new(false);
    public SpecialReactiveProperty<bool> IsUsed { get; } = new(false);
    public SpecialReactiveProperty<bool> ShowUsedState { get; } = new(false);

    /// <summary>
    /// The unscaled seconds from the start of the cast until the spell lands. This is how far the display is behind the
    /// server.
    /// </summary>
    public SpecialReactiveProperty<float> ApproximateCastTime { get; } = new(0);
    public SpecialReactiveProperty<bool> NeedShowCastTime { get; } = new(false);

    public int ItemLevel => CurrencyConfig?.Level ?? 0;
    public Rarity Rarity => Rarity.Common;

    /// <summary>
    /// The count minus the running casts of the same spell from other slots. The display reaches the server's new count
    /// only when these land.
    /// </summary>
    public int AvailableCount => Count.Value - CastingSpellsCountInOtherSlots.Value;
    public bool CastTimeIsEnd => (Clock.WallClock.GetUtcNow() - StartCastTime).TotalSeconds > ApproximateCastTime.Value;

    /// <summary>Whether the server has updated the count since the cast began.</summary>
    bool _isCountUpdated;

    public void UpdateCanCast() => IsCanCast.Value = Cooldown.Value < NoCooldown && !IsCasting.Value;

    public void UpdateShowCastTime() => NeedShowCastTime.Value = ApproximateCastTime.Value > 0;

    public override int CompareTo(BaseDeckSlotModel other) =>
        other is SpellDeckSlotModel spell ? slotIndex.CompareTo(spell.slotIndex) : base.CompareTo(other);

    /// <summary>Called when the server has accepted a cast, and has therefore reduced the count.</summary>
    internal void StartCast(float seconds)
    {
        IsCasting.Value = true;
        ApproximateCastTime.Value = seconds;
        StartCastTime = Clock.WallClock.GetUtcNow();
        _isCountUpdated = false; // The server sends the new count after its reply. The cast does not end before that.
    }

    internal void Update(BattlePlayerSpell record)
    {
        IsUsed.Value = record.IsUsed;
        _isCountUpdated |= record.Count != Count.Value;
        Count.Value = Math.Max(0, record.Count);

        // The new count and the end of the cast can come in any order.
        if (IsCasting.Value && _isCountUpdated && (record.IsUsed || CastTimeIsEnd))
            EndCast();

        ShowUsedState.Value = IsUsed.Value || Count.Value == 0;
    }

    void EndCast()
    {
        IsCasting.Value = false;
        ApproximateCastTime.Value = 0;
    }
}
