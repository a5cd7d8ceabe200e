namespace Korvo.Battle.Model;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Where a hero is while the player places his heroes.</summary>
public enum HeroPlacement
{
    OnCard,

    /// <summary>The player has dragged him out of his card, but not dropped him yet.</summary>
    Held,

    /// <summary>He has been dropped on a cell. He is still on the field while he is dragged to another one.</summary>
    OnField,
}

/// <summary>The card of a hero who may be placed. Subclasses provide the hero's data.</summary>
public class UnitDeckSlotModel : BaseDeckSlotModel, IComparable<UnitDeckSlotModel>
{
    public UnitDeckSlotModel() => UnitHP.Subscribe(_ => UpdateCanDrag());

    public virtual string UnitTemlate => "";
    public virtual UnitRoleTemplateDTO ClassRole => null;
    public virtual bool IsWoman => false;
    public virtual string ModelToLoad => "";
    public virtual bool IsUnitExist => false;
    public virtual string FormattedHP => "";
    public virtual int Level => 0;
    public virtual Rarity Rarity => Rarity.None;
    public virtual int GearScore => 0;
    public virtual bool IsHaveRune => false;
    public virtual string RuneIconBattle => "";

    [Unused]
    public virtual string RuneEffectBattleCardIcon => "";

    [Unused]
    public virtual string RuneEffectName => "";
    public virtual AvatarSourceData BattleAvatarData => null;
    public virtual int MaxHealth => 0;
    public virtual string VisualId => "";
    public virtual string ClassIcon => "";
    public virtual string NameLocale => "";

    /// <summary>From 0 to 1.</summary>
    public SpecialReactiveProperty<float> UnitHP { get; } = new(0);
    public SpecialReactiveProperty<float> UnitEnergy { get; } = new(0);
    public SpecialReactiveProperty<int> Raiting { get; } = new(0);

    /// <summary>The scale of the hero while he is dragged out of his card; 0 for his normal size.</summary>
    public SpecialReactiveProperty<float> Scale { get; } = new(0);
    public SpecialReactiveProperty<bool> IsCanDrag { get; } = new(false);

    // ---- the placement ----

    /// <summary>The hero's place. The next three values follow from it, so set only this one.</summary>
    public HeroPlacement Placement
    {
        get;
        set
        {
            field = value;
            IsVisible.Value = value == HeroPlacement.OnCard;
            IsOnField.Value = value == HeroPlacement.OnField;
            IsRemoved = value != HeroPlacement.OnCard;
        }
    }

    /// <summary>Whether the hero is on his card. Otherwise, the card is transparent.</summary>
    public SpecialReactiveProperty<bool> IsVisible { get; } = new(true);
    public SpecialReactiveProperty<bool> IsOnField { get; } = new(false);

    /// <summary>Whether the hero has left his card, so that he cannot be dragged out of it.</summary>
    public bool IsRemoved
    {
        get;
        set => SetFlag(ref field, value);
    }

    /// <summary>False while a hero is being dragged, during a fight, and if the tutorial disables the card.</summary>
    public bool IsActive
    {
        get;
        set => SetFlag(ref field, value);
    } = true;

    /// <summary>True until the hero's ghost exists, and for a moment after he was placed or removed.</summary>
    public bool IsDragTimeout
    {
        get;
        set => SetFlag(ref field, value);
    } = true;

    /// <summary>The order of the cards.</summary>
    public virtual int CompareTo(UnitDeckSlotModel other) => string.CompareOrdinal(UnitTemlate, other.UnitTemlate);

    void SetFlag(ref bool flag, bool value)
    {
        flag = value;
        UpdateCanDrag();
    }

    void UpdateCanDrag() => IsCanDrag.Value = IsActive && !IsRemoved && UnitHP.Value > 0 && !IsDragTimeout;
}
