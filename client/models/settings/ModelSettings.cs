namespace Korvo.Settings.Models;

using Korvo.Game.Controllers;
using Korvo.Logging;
using Korvo.Settings.Content;

/// <summary>
/// The database of all parts for character models. The record of a part is called a prefab, and its key an asset key.
/// </summary>
public sealed class ModelSettings
{
    public List<PrefabGroupData> PrefabGroups = [];

    readonly Dictionary<string, PrefabData> _database = [];

    /// <summary>Builds the index, without which no part can be found. Errors in the content are logged.</summary>
    public void InitDatabase()
    {
        _database.Clear();
        foreach (var prefab in PrefabGroups.SelectMany(group => group.Prefabs))
        {
            if (string.IsNullOrEmpty(prefab.AssetKey))
                Report("Emty asset key exist in database");
            else if (!_database.TryAdd(prefab.AssetKey, prefab))
                Report($"Prefab database has dublicate item {prefab.AssetKey}");
        }

        foreach (var (key, prefab) in _database)
        {
            if (prefab.PrefabType == PrefabType.None)
                Report($"Prefab data <{key}> has <None> type.");
            foreach (string name in prefab.AdditionalAssets.Select(asset => asset.AssetName))
            {
                if (string.IsNullOrEmpty(name))
                    Report($"Prefab data <{key}> have emty additional item.");
                else if (!_database.ContainsKey(name))
                    Report($"Additional asset <{name}> does not exist in database. Item: {key}");
            }

            foreach (string name in prefab.HideParts.Select(rule => rule.OverrideAssetKey))
                if (!string.IsNullOrEmpty(name) && !_database.ContainsKey(name))
                    Report($"Override asset <{name}> does not exist in database. Item: {key}");
        }

        static void Report(string message) => VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, message);
    }

    public PrefabData GetPrefabData(string assetKey) => _database.GetValueOrDefault(assetKey ?? "");

    /// <summary>
    /// Returns a replacement for a part that is not downloaded yet: the first part of its group. A woman's part is
    /// replaced by another woman's part.
    /// </summary>
    public PrefabData GetFirstFromGroup(string assetKey)
    {
        static bool IsFemale(string key) => key?.Contains("female", StringComparison.OrdinalIgnoreCase) == true;

        var group = PrefabGroups.Find(x => x.Prefabs.Exists(prefab => prefab.AssetKey == assetKey));
        return IsFemale(assetKey) ? group?.Prefabs.Find(prefab => IsFemale(prefab.AssetKey)) : group?.Prefabs[0];
    }

    /// <summary>
    /// Converts what a character wears into the parts to load, and returns them as a model string. The last three
    /// parameters may be null.
    /// </summary>
    public string GetCorrectModelParts(
        string unitVisual,
        out UnitModelData unitModelData,
        CharacterConfig characterBaseData,
        AdditionalUnitLoadSettings additionalSettings,
        ModelOverrideData modelOverrideData
    )
    {
        unitModelData = new(unitVisual, _database, additionalSettings, modelOverrideData, characterBaseData);
        return unitModelData.GetResultModel();
    }

    public string GetCorrectModelParts(
        List<PartData> partDatas,
        out UnitModelData unitModelData,
        CharacterConfig characterBaseData,
        AdditionalUnitLoadSettings additionalSettings,
        ModelOverrideData modelOverrideData
    )
    {
        unitModelData = new(partDatas, _database, additionalSettings, modelOverrideData, characterBaseData);
        return unitModelData.GetResultModel();
    }

    public List<PartData> GetCorrectModelPartsList(
        List<PartData> partDatas,
        out UnitModelData unitModelData,
        CharacterConfig characterBaseData,
        AdditionalUnitLoadSettings additionalSettings,
        ModelOverrideData modelOverrideData
    )
    {
        unitModelData = new(partDatas, _database, additionalSettings, modelOverrideData, characterBaseData);
        return unitModelData.GetResultPartDatas();
    }
}
