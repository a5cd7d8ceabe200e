namespace Korvo.Settings.Models;

using Korvo.Game.Controllers;

/// <summary>A part of a model, and its entry in the database.</summary>
public sealed class CombinedPartInfo(PartData partData, PrefabData prefabData)
{
    public PartData PartData = partData;
    public PrefabData PrefabData = prefabData;
}

/// <summary>
/// The parts of a model by their slots. Do not change their order, because it determines the model string, which
/// identifies stored portraits. A new part takes the position that was freed last, or is added at the end.
/// </summary>
sealed class PartTable
{
    readonly List<(PrefabType Slot, CombinedPartInfo Info)> _entries = [];
    readonly Stack<int> _freeIndices = [];

    public IEnumerable<(PrefabType Slot, CombinedPartInfo Info)> Entries => _entries.Where(entry => entry.Info != null);

    /// <summary>
    /// The part in a slot; null if the slot is free. A replacement keeps the position of the old part.
    /// </summary>
    public CombinedPartInfo this[PrefabType slot]
    {
        get
        {
            int index = IndexOf(slot);
            return index < 0 ? null : _entries[index].Info;
        }
        set
        {
            int index = IndexOf(slot);
            bool hasIndex = index >= 0 || _freeIndices.TryPop(out index);
            if (hasIndex)
                _entries[index] = (slot, value);
            else
                _entries.Add((slot, value));
        }
    }

    public bool Has(PrefabType slot) => IndexOf(slot) >= 0;

    public void AddIfFree(PrefabType slot, PartData part, PrefabData prefab)
    {
        if (!Has(slot))
            this[slot] = new(part, prefab);
    }

    public void Remove(PrefabType slot)
    {
        int index = IndexOf(slot);
        if (index < 0)
            return;
        _entries[index] = default;
        _freeIndices.Push(index);
    }

    int IndexOf(PrefabType slot)
    {
        for (int i = 0; i < _entries.Count; i++)
            if (_entries[i].Info != null && _entries[i].Slot == slot)
                return i;
        return -1;
    }
}
