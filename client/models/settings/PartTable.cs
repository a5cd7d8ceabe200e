namespace Korvo.Settings.Models;

using Korvo.Game.Controllers;

/// <summary>A part of a model, and its entry in the database.</summary>
public sealed class CombinedPartInfo(PartData partData, PrefabData prefabData)
{
    public PartData PartData = partData;
    public PrefabData PrefabData = prefabData;
}

/// <summary>
/// The parts of a model by their slots. Their order determines the model string, which identifies stored portraits, so
/// do not change it: a new part takes the place that was freed last, or is added at the end.
/// </summary>
sealed class PartTable
{
    readonly List<(PrefabType Slot, CombinedPartInfo Info)> _places = [];
    readonly Stack<int> _freed = [];

    public IEnumerable<(PrefabType Slot, CombinedPartInfo Info)> Entries => _places.Where(place => place.Info != null);

    /// <summary>The part in a slot; null if the slot is free. A replacement keeps the place of the old part.</summary>
    public CombinedPartInfo this[PrefabType slot]
    {
        get
        {
            int at = PlaceOf(slot);
            return at < 0 ? null : _places[at].Info;
        }
        set
        {
            int at = PlaceOf(slot);
            if (at >= 0 || _freed.TryPop(out at))
                _places[at] = (slot, value);
            else
                _places.Add((slot, value));
        }
    }

    public bool Has(PrefabType slot) => PlaceOf(slot) >= 0;

    public void AddIfFree(PrefabType slot, PartData part, PrefabData prefab)
    {
        if (!Has(slot))
            this[slot] = new(part, prefab);
    }

    public void Remove(PrefabType slot)
    {
        if (PlaceOf(slot) is not (>= 0 and var at))
            return;
        _places[at] = default;
        _freed.Push(at);
    }

    int PlaceOf(PrefabType slot)
    {
        for (int i = 0; i < _places.Count; i++)
            if (_places[i].Info != null && _places[i].Slot == slot)
                return i;
        return -1;
    }
}
