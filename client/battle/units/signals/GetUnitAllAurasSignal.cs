namespace Korvo.Battle.Messenger;

/// <summary>Requests the auras of a unit. The callback runs at once, but only if there are any.</summary>
public sealed class GetUnitAllAurasSignal(string unitId, Action<List<UnitAuraDto>> onGetAllAuras) : IBattleSignal
{
    public readonly string UnitId = unitId;
    public readonly Action<List<UnitAuraDto>> OnGetAllAuras = onGetAllAuras;
}
