namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Battle.BattleSlot;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.UI;

// The cells that a spell would hit while its card is dragged, and will hit once it was let go.
public sealed partial class GridArenaBattle
{
    /// <summary>Follows a dragged spell, with a mark below it for each cell that it may cover.</summary>
    [Authored]
    ActiveSpellArea _spellAreaCenter;

    /// <summary>What is left lying where a spell was dropped.</summary>
    [Authored]
    ContentReference _spellArea;

    /// <summary>The slots of the casts that have not landed yet, by cast.</summary>
    readonly Dictionary<string, int> _cachedSpellSlots = [];

    /// <summary>The marks of the running spells, by slot.</summary>
    readonly Dictionary<int, PoolMediator> _activeSpells = [];
    SpellBattleSlotController _spellBattleSlotController;
    BattleEventsController _battleEventsController;
    ContentPool<SceneObjectPoolMediator> _defaultPool;
    GridPosition _lastSpellPosition;
    bool _isNeedShowSpellFunctional;

    void ShowSpells(bool isShown)
    {
        _isNeedShowSpellFunctional = isShown;
        _spellBattleSlotController.OnSpellDragging -= SpellDragging;
        _spellBattleSlotController.OnSpellDrop -= SpellDropped;
        _spellBattleSlotController.OnSpellCancel -= HidePreview;
        if (isShown)
        {
            _spellBattleSlotController.OnSpellDragging += SpellDragging;
            _spellBattleSlotController.OnSpellDrop += SpellDropped;
            _spellBattleSlotController.OnSpellCancel += HidePreview;
            return;
        }
        HidePreview();
        foreach (int slot in _activeSpells.Keys.ToArray())
            RemoveArea(slot);
        _cachedSpellSlots.Clear();
    }

    void HidePreview() => _spellAreaCenter.Object.SetActive(false);

    void SpellDragging(SpellDeckSlotModel spellData, Vector3 position)
    {
        _spellAreaCenter.Object.SetActive(true);
        if (GetCellPosition(position) == _lastSpellPosition)
            return;
        _lastSpellPosition = GetCellPosition(position);
        ActivateArea(_spellAreaCenter, spellData, position);
    }

    void SpellDropped(SpellDeckSlotModel spellData, Vector3 position)
    {
        HidePreview();
        if (_worldGrid.IsCellOutOfMap(position) || spellData.AvailableCount <= 0)
            return;
        _defaultPool ??= new(_spellArea, Transform);
        _defaultPool.GetObjectAsync(pooled =>
        {
            if (!_isNeedShowSpellFunctional)
                return false;
            RemoveArea(spellData.slotIndex);
            _activeSpells[spellData.slotIndex] = pooled;
            var area = pooled.Get<ActiveSpellArea>();
            area.AnimateCells(
                ActivateArea(area, spellData, position),
                _battleEventsController.CachedStepsTime,
                () => RemoveArea(spellData.slotIndex)
            );
            return true;
        });
    }

    /// <summary>Returns the marks that are shown.</summary>
    List<SceneObject> ActivateArea(ActiveSpellArea area, SpellDeckSlotModel spellData, Vector3 position)
    {
        area.Transform.Position = position;
        var places = _worldGrid.IsCellOutOfMap(position)
            ? []
            : _worldGrid.GetCellsWorldPosition(_worldGrid.GetCellsAroundTarget(position, spellData.Spell.Radius));
        var marks = area.GetCells();
        for (int i = 0; i < marks.Count; i++)
            if (i < places.Count)
                Show(marks[i], places[i]);
            else
                marks[i].SetActive(false);
        return marks.FindAll(mark => mark.ActiveSelf);
    }

    void SpellCasted(SpellCastedSignal signal)
    {
        if (_isNeedShowSpellFunctional)
            _cachedSpellSlots.TryAdd(signal.CastId, signal.SlotIndex);
    }

    /// <summary>A cast without an attacker is a spell, and it has landed.</summary>
    void CastAdded(AddCastSignal signal)
    {
        if (
            _cachedSpellSlots.Count > 0
            && signal.AttackContainer is { IsSpell: true } cast
            && _cachedSpellSlots.Remove(cast.Id, out int slot)
        )
            RemoveArea(slot);
    }

    void RemoveArea(int slot)
    {
        if (_activeSpells.Remove(slot, out var area))
            area.ReturnToPool();
    }
}
