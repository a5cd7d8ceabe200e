namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Battle.BattleSlot;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.UI;

// Marks the cells that a dragged spell would hit, and those on which a cast spell is about to land.
public sealed partial class GridArenaBattle
{
    /// <summary>Follows a dragged spell. Its children mark the cells that the spell would hit.</summary>
    [Authored]
    ActiveSpellArea _spellAreaCenter;

    /// <summary>The template of the marks that stay where a spell was dropped, until it lands.</summary>
    [Authored]
    ContentReference _spellArea;

    /// <summary>The slots of the spells that have been cast but have not landed yet, by cast id.</summary>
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

    /// <summary>Places the marks on the cells that the spell hits, and returns the visible ones.</summary>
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

    /// <summary>Removes the marks of a spell. It has landed when its cast appears in a snapshot.</summary>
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
