namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Spells;

/// <summary>
/// Colours the label of an item, by whether the player has enough of it or, with <see cref="CheckMode.CompareLimit"/>,
/// has room for more.
/// </summary>
public class ResourceColorDataView : AbstractDataView
{
    public enum CheckMode
    {
        CompareAvailable = 0,
        CompareLimit = 1,
    }

    static int _idGenerator;

    /// <summary>By default the nearest one above this object.</summary>
    SubDataViewModel _subDataModel;

    /// <summary>By default the label on the same object.</summary>
    Label _targetText;
    Color _negativeColor = Color.Parse("FF8A7A");

    [Unused]
    CheckMode checkMode;

    [Unused]
    bool _compareVisualIdForArtifacts;

    Color? _sourceColor;
    Player _player;
    SpellStorage _spellStorage;
    string _updateName;

    [Inject]
    void Construct(Player player, SpellStorage spellStorage)
    {
        _player = player;
        _spellStorage = spellStorage;
    }

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => true;

    protected override void Created()
    {
        _subDataModel = _subDataModel.OrNull() ?? Object.GetComponentInParent<SubDataViewModel>();
        _targetText = _targetText.OrNull() ?? GetComponent<Label>();
        _sourceColor ??= _targetText.Color;
        base.Created();

        // The view model lists its handlers by data name. This view has none, so it makes up a unique one.
        _updateName = nameof(ResourceColorDataView) + _idGenerator++;
        _subDataModel.OrNull()?.AddOnUpdate(_updateName, ViewModelUpdated);
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        // Without OrNull: a destroyed model may still list the handler.
        _subDataModel?.RemoveOnUpdate(_updateName, ViewModelUpdated);
    }

    /// <summary>The colour if the player has enough, or has room for more.</summary>
    protected virtual Color GetSourceColor() => _sourceColor.Value;

    [Unused]
    public void ChangeSourceColor(Color newColor)
    {
        _sourceColor = newColor;
        bool isCreated = _updateName != null;
        if (isCreated)
            UpdateData();
    }

    protected override void UpdateData() => SetOutput(_subDataModel.OrNull()?.Object);

    // If the item cannot be checked, the label still has its own colour: a list uses an element only for items of one
    // class, so no earlier item was checked either.
    protected override void SetOutput(object obj)
    {
        if (obj is ItemBase item && IsEnoughOrFits(item) is { } isOk)
            _targetText.Color = isOk ? GetSourceColor() : _negativeColor;
    }

    /// <summary>
    /// Whether the player has enough, or has room for more; null for items that cannot be checked. Craft boosters are
    /// always compared with their limit. An item that is compared like that must be the player's own.
    /// </summary>
    bool? IsEnoughOrFits(ItemBase item) =>
        item switch
        {
            PlayerCurrency or SpellItem when checkMode == CheckMode.CompareLimit => item.ItemCount < item.Limit,
            PlayerCurrency => _player.PlayerCurrencies.IsHave(item.ItemId, item.ItemCount),
            SpellItem => _spellStorage.GetSpellById(item.ItemId)?.ItemCount >= item.ItemCount,
            ItemDye or ItemSkin => _player.ArtifactsStorage.GetItem(item.ItemId)?.ItemCount >= item.ItemCount,
            ItemCraftBooster => item.ItemCount < item.Limit,
            ItemArtifact => _player.ArtifactsStorage.IsHaveItem(item, out _, _compareVisualIdForArtifacts),
            _ => null,
        };
}
