namespace Korvo.Settings.Models;

using System.Text;
using Korvo.Const;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings.Content;
using static DisablePrefabData;

/// <summary>
/// Converts what a character wears into the parts to load: one for each slot, with its final colours and morphs. Works
/// on copies of the parts, so that other models are not affected. Create new options for each model, because this class
/// adds the rarities of parts to them.
/// </summary>
public sealed class UnitModelData
{
    readonly StringBuilder _errors = new();
    readonly AdditionalUnitLoadSettings _options;
    readonly IReadOnlyDictionary<string, PrefabData> _database;
    readonly ModelOverrideData _overrides;
    readonly PartTable _parts;
    readonly HashSet<PrefabData> _colorOverridden = [];

    public UnitModelData(
        string model,
        IReadOnlyDictionary<string, PrefabData> database,
        AdditionalUnitLoadSettings options,
        ModelOverrideData overrides,
        CharacterConfig character
    )
        : this(database, options, overrides, character, PartData.GetAllLoadingParts(model, overrides)) { }

    public UnitModelData(
        List<PartData> parts,
        IReadOnlyDictionary<string, PrefabData> database,
        AdditionalUnitLoadSettings options,
        ModelOverrideData overrides,
        CharacterConfig character
    )
        : this(database, options, overrides, character, PartData.GetAllLoadingParts(parts, overrides)) { }

    UnitModelData(
        IReadOnlyDictionary<string, PrefabData> database,
        AdditionalUnitLoadSettings options,
        ModelOverrideData overrides,
        CharacterConfig character,
        List<PartData> parts
    )
    {
        _database = database;
        _options = options ?? new();
        _overrides = overrides;
        _parts = Combine(parts);

        ApplySkins();
        AddBaseBody(character);
        if (_parts.Has(PrefabType.Armor))
            _parts.Remove(PrefabType.Body); // Covered by the armour, or replaced by the character's bare body.

        foreach (var part in _options.AdditionalItems)
            if (FindPrefab(part.ModelName) is { } prefab)
                _parts.AddIfFree(prefab.PrefabType, part.Copy(), prefab);

        AddAdditionalParts();
        ApplyHideRules();

        // Colours and morphs depend on the parts that remain.
        foreach (var (slot, entry) in _parts.Entries)
        {
            CopyColors(entry);
            var part = entry.PartData;
            if (character is { SkinColors.Count: > 0 })
                part.SkinColors = character.SkinColors;
            if (character is { IsWoman: true })
                part.IsWoman = true;
            SetMorphs(slot, entry.PrefabData, part);
            part.PrefabType = slot.ToString();
            part.RarityInfo = GetRarity(part.ModelName) ?? part.RarityInfo;

            // Level 0 is already the first one with less detail.
            if (_options.LODLevel >= 0 && entry.PrefabData.LodsName is [var coarse, ..])
                part.ModelToLoad = coarse;
        }
    }

    public string GetResultModel() => new StringBuilder(ModelText.Prefix).AppendParts(GetResultPartDatas()).ToString();

    public List<PartData> GetResultPartDatas() => [.. _parts.Entries.Select(entry => entry.Info.PartData)];

    [Unused]
    public List<string> GetUsedModelNames() => GetResultPartDatas().ConvertAll(part => part.ModelName);

    [Unused]
    public PartData FindPartData(string assetKey) => GetResultPartDatas().Find(part => part.ModelName == assetKey);

    /// <summary>The errors, if the options request them; otherwise empty.</summary>
    [Unused]
    public string GetErrors() => _errors.ToString();

    /// <summary>Adds the parts to a table. If several parts have the same slot, the first one is used.</summary>
    PartTable Combine(List<PartData> parts)
    {
        var table = new PartTable();
        foreach (var part in parts)
            if (FindPrefab(part.ModelName) is { } prefab)
                table.AddIfFree(prefab.PrefabType, part, prefab);
            else if (part.ModelName != ModelText.Prefix) // The start of a model string is read like a part.
                ReportError($"Can't detect model part {part.ModelName}");
        return table;
    }

    void ApplySkins()
    {
        if (string.IsNullOrEmpty(_overrides?.SkinOverrides))
            return;
        var skins = Combine(PartData.GetAllLoadingParts(_overrides.SkinOverrides, _overrides));
        foreach (var (slot, skin) in skins.Entries)
            _parts[slot] = skin;
    }

    /// <summary>
    /// Adds the character's head and bare body if their slots are free. The body takes the slot for armour, because
    /// other parts adapt their shapes to the part in this slot.
    /// </summary>
    void AddBaseBody(CharacterConfig character)
    {
        if (character?.GetBody() is not { } body || character.GetHead() is not { } head)
            return;
        if (FindPrefab(body.ModelName) is { } bodyPrefab)
            _parts.AddIfFree(PrefabType.Armor, body.Copy(), bodyPrefab);
        if (FindPrefab(head.ModelName) is { } headPrefab)
            _parts.AddIfFree(PrefabType.Head, head.Copy(), headPrefab);
    }

    /// <summary>
    /// Adds the parts that come with other parts, unless their slots are taken. If two of them need the same slot,
    /// there is an error in the database.
    /// </summary>
    void AddAdditionalParts()
    {
        var pending = new List<AddNewPartData>();
        foreach (var (_, entry) in _parts.Entries)
        foreach (var asset in entry.PrefabData.AdditionalAssets)
        {
            if (FindPrefab(asset.AssetName) is not { } prefab || _parts.Has(prefab.PrefabType))
                continue;
            pending.Add(new(asset, prefab));
            if (GetRarity(entry.PartData.ModelName) is { } rarity)
                _options.RarityInfos[prefab.AssetKey] = rarity; // The new part has the same effect.
        }

        foreach (var (asset, prefab) in pending)
        {
            if (_parts.Has(prefab.PrefabType))
            {
                ReportError(
                    $"Can't add additional part {prefab.PrefabType} because part already exist. Part key {prefab.AssetKey}"
                );
                continue;
            }
            // In our content, LodsName is empty here: parts that come with others have a single level of detail.
            var part = new PartData { ModelName = prefab.AssetKey, ModelToLoad = prefab.LodsName.FirstOrDefault() };
            if (asset.OverrideColor)
            {
                part.MainMaskSmoothnessMultiplier = asset.MainMaskSmoothnessMultiplier;
                part.ColorData = [.. asset.ColorDatas];
                _colorOverridden.Add(prefab);
            }
            _parts[prefab.PrefabType] = new(part, prefab);
        }
    }

    /// <summary>Applies the rules of the parts. If a slot is both hidden and replaced, it is replaced.</summary>
    void ApplyHideRules()
    {
        var hidden = new HashSet<PrefabType>();
        var replaced = new Dictionary<PrefabType, string>();
        foreach (var (_, entry) in _parts.Entries)
        foreach (var rule in entry.PrefabData.HideParts)
        {
            // An open visor shows parts that a closed one hides, such as a beard.
            bool isOpen = IsVisorOpen(entry.PrefabData);
            bool isIgnored = isOpen && rule.VisorMode == VisorModeEnum.ShowOnOpenVisor;
            if (isIgnored || !_parts.Has(rule.PrefabType))
                continue;

            // In the mode DisableOnCloseVisor, a closed visor hides the part instead of replacing it.
            bool canReplace = isOpen || rule.VisorMode != VisorModeEnum.DisableOnCloseVisor;
            if (canReplace && !string.IsNullOrEmpty(rule.OverrideAssetKey))
                replaced[rule.PrefabType] = rule.OverrideAssetKey;
            else
                hidden.Add(rule.PrefabType);
        }

        foreach (var slot in hidden.Except(replaced.Keys))
            _parts.Remove(slot);
        foreach (var (slot, key) in replaced)
            if (FindPrefab(key) is { } prefab)
            {
                _parts[slot].PrefabData = prefab;
                _parts[slot].PartData.ModelName = key;
            }
    }

    /// <summary>
    /// Copies the colours of another part. The other part should have colours of its own: if it also copies them, it may
    /// not have received them yet.
    /// </summary>
    void CopyColors(CombinedPartInfo entry)
    {
        var part = entry.PartData;
        var prefab = entry.PrefabData;
        if (prefab.CopyColorFrom == PrefabType.None || _colorOverridden.Contains(prefab))
            return;
        if (_parts[prefab.CopyColorFrom]?.PartData is not { } source)
            return;

        part.MainMaskSmoothnessMultiplier = source.MainMaskSmoothnessMultiplier;
        var excluded = prefab.ExcludeChannelsWhenCopy ?? [];
        if (part.ColorData.Count == 0 || excluded.Count == 0)
        {
            part.ColorData = source.ColorData;
            return;
        }

        // Copies only layers that the part also has.
        for (int i = 0; i < Math.Min(source.ColorData.Count, part.ColorData.Count); i++)
            if (!excluded.Contains((ColorChannelNames)i))
                part.ColorData[i] = source.ColorData[i];
    }

    /// <summary>Sets the morphs that fit the part to the other parts.</summary>
    void SetMorphs(PrefabType slot, PrefabData prefab, PartData part)
    {
        if (slot == PrefabType.Helmet && IsVisorOpen(prefab))
            part.VisorMeshmorphName = ResourceConst.VISOR_MESHMORPH_NAME;
        part.HelmetMeshmorph = _parts.Has(PrefabType.Helmet);

        if (prefab.GetMorphIdFrom == PrefabType.None || _parts[prefab.GetMorphIdFrom]?.PrefabData is not { } source)
            return;

        if (slot == PrefabType.Cloak)
            part.CustomMeshmorphs.Add(
                new()
                {
                    MeshmorphId = ResourceConst.CloakMorphArmorTypePostfix[source.MorphArmorType],
                    MeshmorphWeight = 100,
                }
            );
        part.CloakMeshmorph = _parts.Has(PrefabType.Cloak); // Parts without a source have no morph for cloaks.

        var custom = FindFittingMorphs(prefab);
        if (custom == null)
            part.BaseMorphLevel = prefab.IsUniversalMorph ? source.MorphName : source.MorphId;
        else
            part.CustomMeshmorphs.AddRange(
                custom.MeshmorphSettings.Select(morph => new CustomMeshmorph
                {
                    MeshmorphId = morph.MeshmorphId,
                    MeshmorphWeight = morph.MeshmorphWeight,
                })
            );
    }

    /// <summary>
    /// Returns the morphs whose conditions are all met, or null. If there are several, those with the most conditions.
    /// </summary>
    PrefabData.CustomMeshmorph FindFittingMorphs(PrefabData prefab)
    {
        return prefab
            .CustomMeshmorphSettings.Where(custom => GetConditions(custom).All(part => IsWorn(part.Key, part.Value)))
            .MaxBy(custom => GetConditions(custom).Count);

        Dictionary<PrefabType, string> GetConditions(PrefabData.CustomMeshmorph custom) =>
            custom.GetConditions(defaultType: prefab.GetMorphIdFrom);
    }

    /// <summary>Whether any part of this type has this morph.</summary>
    bool IsWorn(PrefabType type, string morphName) =>
        _parts.Entries.Any(entry =>
            entry.Info.PrefabData.PrefabType == type && entry.Info.PrefabData.MorphName == morphName
        );

    bool IsVisorOpen(PrefabData prefab) => prefab.IsVisorOpened(_options.IsNeedOpenVisor, _parts.Has(PrefabType.Plume));

    RarityInfo GetRarity(string modelName) =>
        _options.RarityInfos.GetValueOrDefault(modelName)
        ?? _overrides?.PartOverrides.Find(x => x.TargetModelName == modelName)?.RarityInfo;

    PrefabData FindPrefab(string key) => _database.GetValueOrDefault(key ?? "");

    void ReportError(string message)
    {
        VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, message);
        if (_options.IsNeedSaveErrors)
            _errors.Append(message).Append('\n');
    }

    /// <summary>An additional part that will be added after all parts were checked.</summary>
    readonly record struct AddNewPartData(AdditionalAssetData AssetData, PrefabData PrefabData);
}
