namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Protocol;

// A preview of the hero with another item or after an upgrade. The values come from the server.
public sealed partial class PlayerUnit
{
    PlayerUnitDto _tempUnitData;
    bool _isTempClassUsed;
    FactionTemplate _tempFactionConfig;

    PlayerUnitDto ShownData => _isTempClassUsed ? _tempUnitData : _serverData;
    FactionTemplate ShownFaction => _isTempClassUsed ? _tempFactionConfig : _factionConfig;

    [Unused]
    public bool IsTempRoleUsed => _isTempClassUsed;

    [Unused]
    public int PowerChanged => _isTempClassUsed ? _tempUnitData.Rating : 0;
    public bool IsPowerChanged => ShownData.Rating != Rating;
    public bool IsPowerGrow => ShownData.Rating > Rating;
    public int PowerChange => Math.Abs(ShownData.Rating - Rating);
    public string SignedPowerChange => IsPowerChanged ? PowerSign + PowerChange : "";
    string PowerSign => IsPowerGrow ? "+" : "−";

    /// <param name="usedArtifact">The previewed item.</param>
    public void SetTempServerData(PlayerUnitDto tempUnitData, ItemArtifact usedArtifact)
    {
        SetTempUnitData(tempUnitData);
        SetTempCharacteristics(tempUnitData.CalculateParameters);
        _tryOnPerks = [.. tempUnitData.UnitPerks ?? []];
        _tempVisual = BuildModel(tempUnitData, usedArtifact);
        _tempFactionConfig = _cfg.GetFaction(tempUnitData.Faction);
    }

    /// <summary>Uses this record for the preview. The hero's model and characteristics do not change.</summary>
    public void SetTempUnitData(PlayerUnitDto tempUnitData)
    {
        _isTempClassUsed = true;
        _tempUnitData = tempUnitData;
    }

    /// <summary>
    /// Makes the previewed record the hero's real one, without waiting for the server's reply. The level, the prices
    /// and other values are updated with the next state.
    /// </summary>
    public void ApplyTempServerData(ItemArtifact equippedItem)
    {
        if (!_isTempClassUsed)
            return;
        ResetTempArtifact();
        ResetCompareContainer();
        _serverData = _tempUnitData;
        Visual = BuildModel(_serverData, equippedItem);
        ClearPreviewedRecord();
    }

    /// <summary>Ends the preview, and shows the hero as the server has sent him.</summary>
    public void ResetTempServerData()
    {
        if (!_isTempClassUsed)
            return;
        RemoveTempArtifact();
        ResetTempCharacteristics();
        ClearPreviewedRecord();
        ResetOnlyVisual();
    }

    void ClearPreviewedRecord()
    {
        _tempUnitData = null;
        _isTempClassUsed = false;
        _tempVisual = "";
    }

    public override void UpdateCharacteristic()
    {
        _isTempCharacteristicsUsed = false;
        _characteristicsContainer = Characteristics(_serverData.CalculateParameters);
    }

    /// <summary>Shows the hero's characteristics, compared with those during the preview.</summary>
    public override void SetTempCharacteristics(List<CharacteristicModel> tryOnCalculateParameters)
    {
        base.SetTempCharacteristics(tryOnCalculateParameters);
        _tryOnCharacteristicsContainer = GetNextLevelCharacteristicsContainer(
            tryOnCalculateParameters,
            IsNeedShowCompareValuesAsResultValues: false
        );
    }

    /// <summary>Returns the hero's current characteristics, compared with the new ones.</summary>
    /// <param name="IsNeedShowCompareValuesAsResultValues">If true, the texts show the new values.</param>
    public CharacteristicsContainer GetNextLevelCharacteristicsContainer(
        List<CharacteristicModel> newCharacteristics,
        bool IsNeedShowCompareValuesAsResultValues
    )
    {
        var container = Characteristics(_serverData.CalculateParameters, IsNeedShowCompareValuesAsResultValues);
        var compared = Characteristics(newCharacteristics); // Only its values are used.
        container.AddCompareContainer(compared, IsNeedShowCompareValuesAsResultValues);
        return container;
    }

    [Unused]
    public CharacteristicsContainer CalculateTotalCharacteristics(UnitTemplateDto unitTemplate, DynamicConfig config)
    {
        var total = new CharacteristicsContainer(
            config,
            formulas,
            unitTemplate.Parameters,
            isNeedShowCompareValuesAsResultValues: false,
            isNeedReplaceValueByLabel: false
        );
        foreach (var item in ArtifactSlots.Values.Select(slot => slot.Artifact).OfType<ItemArtifact>())
            total.Add(item.CharacteristicsContainer);
        return total;
    }

    CharacteristicsContainer Characteristics(List<CharacteristicModel> values, bool showsCompared = false) =>
        new(_cfg, formulas, values ?? [], showsCompared, isNeedReplaceValueByLabel: false);
}
