namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Battle.BattleSlot;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.UI;

// Marks the cells that a spell would hit while the player drags it, and those that a cast spell will hit.
public sealed partial class GridArenaBattle
{
    /// <summary>The marks for the spell that is being dragged. They follow the pointer.</summary>
    [Authored]
    ActiveSpellArea _spellAreaCenter;

    /// <summary>The template of the marks for a spell that was dropped. They stay until the spell lands.</summary>
    [Authored]
    ContentReference _spellArea;

    /// <summary>The deck slots of the spells that were cast but have not landed yet, by cast id.</summary>
    readonly Dictionary<string, int> _cachedSpellSlots = [];

    /// <summary>The marks for dropped spells, by the deck slot of the spell.</summary>
    readonly Dictionary<int, PoolMediator> _activeSpells = [];
    SpellBattleSlotController _spellBattleSlotController;
    BattleEventsController _battleEventsController;
    ContentPool<SceneObjectPoolMediator> _defaultPool;
    GridPosition _lastSpellPosition;
    bool _isNeedShowSpellFunctional;

    void SetSpellMarksEnabled(bool isShown)
    {
        _isNeedShowSpellFunctional = isShown;
        _spellBattleSlotController.OnSpellDragging -= OnSpellDragging;
        _spellBattleSlotController.OnSpellDrop -= OnSpellDropped;
        _spellBattleSlotController.OnSpellCancel -= HidePreview;
        if (isShown)
        {
            _spellBattleSlotController.OnSpellDragging += OnSpellDragging;
            _spellBattleSlotController.OnSpellDrop += OnSpellDropped;
            _spellBattleSlotController.OnSpellCancel += HidePreview;
            return;
        }

        HidePreview();
        foreach (int slot in _activeSpells.Keys.ToArray())
            RemoveSpellMarks(slot);
        _cachedSpellSlots.Clear();
    }

    void HidePreview() => _spellAreaCenter.Object.SetActive(false);

    void OnSpellDragging(SpellDeckSlotModel spellData, Vector3 position)
    {
        _spellAreaCenter.Object.SetActive(true);
        if (GetCellPosition(position) == _lastSpellPosition)
            return;

        _lastSpellPosition = GetCellPosition(position);
        PlaceSpellMarks(_spellAreaCenter, spellData, position);
    }

    void OnSpellDropped(SpellDeckSlotModel spellData, Vector3 position)
    {
        HidePreview();
        if (_worldGrid.IsCellOutOfMap(position) || spellData.AvailableCount <= 0)
            return;

        _defaultPool ??= new(_spellArea, Transform);
        _defaultPool.GetObjectAsync(pooled =>
        {
            if (!_isNeedShowSpellFunctional)
                return false; // The fight has ended, so the marks return to their pool.

            int slot = spellData.slotIndex;
            RemoveSpellMarks(slot);
            _activeSpells[slot] = pooled;

            var area = pooled.GetComponent<ActiveSpellArea>();
            var marks = PlaceSpellMarks(area, spellData, position);
            area.AnimateCells(marks, _battleEventsController.CachedStepsTime, onOverdue: () => RemoveSpellMarks(slot));
            return true;
        });
    }

    /// <summary>Places a mark on each cell that the spell hits, and returns these marks.</summary>
    List<SceneObject> PlaceSpellMarks(ActiveSpellArea area, SpellDeckSlotModel spellData, Vector3 position)
    {
        area.Transform.Position = position;
        List<Vector3> places = [];
        if (!_worldGrid.IsCellOutOfMap(position))
        {
            var cells = _worldGrid.GetCellsAroundTarget(position, spellData.Spell.Radius);
            places = _worldGrid.GetCellsWorldPosition(cells);
        }

        var marks = area.GetCells();
        for (int i = 0; i < marks.Count; i++)
            if (i < places.Count)
                Show(marks[i], places[i]);
            else
                marks[i].SetActive(false);
        return marks.FindAll(mark => mark.ActiveSelf);
    }

    void OnSpellCasted(SpellCastedSignal signal)
    {
        if (_isNeedShowSpellFunctional)
            _cachedSpellSlots.TryAdd(signal.CastId, signal.SlotIndex);
    }

    /// <summary>
    /// Removes the marks of a spell when a snapshot contains its cast, because the spell has landed by then.
    /// </summary>
    void OnCastAdded(AddCastSignal signal)
    {
        var cast = signal.AttackContainer;
        if (_cachedSpellSlots.Count == 0 || cast is not { IsSpell: true })
            return;

        bool isPlayersSpell = _cachedSpellSlots.Remove(cast.Id, out int slot);
        if (isPlayersSpell)
            RemoveSpellMarks(slot);
    }

    void RemoveSpellMarks(int slot)
    {
        if (_activeSpells.Remove(slot, out var area))
            area.ReturnToPool();
    }
}
