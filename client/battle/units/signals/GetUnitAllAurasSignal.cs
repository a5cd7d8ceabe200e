namespace Korvo.Battle.Messenger;

/// <summary>Asks a unit for its auras; one that has any answers at once.</summary>
public sealed class GetUnitAllAurasSignal(string unitId, Action<List<UnitAuraDto>> onGetAllAuras) : IBattleSignal
{
    public readonly string UnitId = unitId;
    public readonly Action<List<UnitAuraDto>> OnGetAllAuras = onGetAllAuras;
}
