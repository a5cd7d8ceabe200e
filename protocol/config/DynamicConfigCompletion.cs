namespace Korvo.Protocol;

using System.Diagnostics;

/// <summary>
/// Completes a configuration that has just been read: adds missing tables, derived rows and dictionaries for fast
/// access. It changes nothing else, so it can run on the thread that has read the configuration.
/// </summary>
sealed class DynamicConfigCompletion(DynamicConfig config)
{
    public void CompleteConfig()
    {
        FillGaps();
        // All technologies are shown in the same way, whatever the server sends.
        foreach (var technology in config.TechnologyTemplate)
            technology.TechNodeType = TechNodeType.WithoutFaction;
        config.TowerMissions = config.TowerMissions.OrderBy(x => x.Level).ToList();
        foreach (var skin in config.ItemSkinTemplate)
            if (skin.CompatibleSlots.Count == 0 && skin.Slot != null)
                skin.CompatibleSlots = [.. skin.Slot.Split(';')];
        config.CurrencyTemplate.AddRange(config.UnitTokenInfos.Select(CurrencyTemplateDto.FromRarityToken));
        ClientCategories.AddTo(config.CategoryTemplate);
        AddDependentCharacteristics();
        // The speed can be shown as a word such as "Fast" instead of a number.
        foreach (var speed in config.Characteristics.Values.Where(x => x.Id == "move_speed"))
            speed.IsCanBeReplacedByLabel = true;
        BuildMaps();
        ReadTechnologyDetails();
    }

    /// <summary>Adds defaults for missing tables. A null in the JSON is read as an empty table.</summary>
    void FillGaps()
    {
        config.GeneralParams ??= new() { LevelDifferenceMergeFactor = 1, LevelDifferenceCatalystFactor = 1 };
        if (config.ChestTemplates.Count == 0)
            config.ChestTemplates =
            [
                new()
                {
                    Id = "chest_referal_0",
                    Icon = "mail_chest_2",
                    Level = 10,
                    Rarity = Rarity.Rare,
                    Name = "test_name_key",
                    PossibleLoot = "coin:spell_bomb_04:35:35;coin:spell_bomb_06:15:15",
                    VisualId = "chest_test",
                },
            ];
    }

    /// <summary>
    /// Some characteristics are computed from others. Adds them to all items and workers that have these others,
    /// because otherwise item cards would not list them.
    /// </summary>
    void AddDependentCharacteristics()
    {
        var dependents = config
            .Characteristics.Where(x => x.Value.IsDependent)
            .SelectMany(x => x.Value.DependsOnCharacteristics.Split(';').Select(id => (id, dependent: x.Key)))
            .ToLookup(x => x.id, x => x.dependent);
        if (dependents.Count == 0)
            return;
        var ofItems = config.ItemArtifacts.Select(x => x.Parameters);
        var ofWorkers = config.WorkerTemplate.Select(x => x.Parameters);
        foreach (var parameters in ofItems.Concat(ofWorkers))
            parameters.AddRange(
                parameters
                    .SelectMany(x => dependents[x.Id])
                    .Distinct()
                    .Select(id => new CharacteristicModel { Id = id })
                    .ToList()
            );
    }

    void BuildMaps()
    {
        foreach (var recipe in config.CraftRecipes)
        {
            Add(config.CraftRecipesMap, recipe.Id, recipe, nameof(config.CraftRecipes));
            if (recipe.TemplateId != null)
                config.RecipesNameCache.TryAdd(recipe.TemplateId, recipe.Name);
        }
        config.MasteryStepsMap = config
            .CraftRecipes.Where(recipe => recipe is { TemplateId: not null, UpgradeData.Order: > 0 })
            .OrderBy(recipe => recipe.UpgradeData.Order)
            .GroupBy(recipe => recipe.TemplateId)
            .ToDictionary(steps => steps.Key, steps => steps.ToList());
        foreach (var item in config.ItemArtifacts)
            Add(config.ArtifactsMap, item.ID, item, nameof(config.ItemArtifacts));
        foreach (var resource in config.GrindBuyResources)
            Add(config.GrindBuyResourcesMap, resource.ResourceId, resource, nameof(config.GrindBuyResources));
        foreach (var dialog in config.Dialogs)
            if (dialog.Id != null)
                config.DialogsMap[dialog.Id] = dialog;
    }

    void Add<T>(Dictionary<string, T> map, string id, T row, string table)
    {
        if (id == null)
            config.Remarks.Add($"{table} has a row without an id");
        else if (!map.TryAdd(id, row))
            config.Remarks.Add($"{table} has two rows with the id \"{id}\"; the first one is used");
    }

    void ReadTechnologyDetails()
    {
        var watch = Stopwatch.StartNew();
        foreach (var technology in config.TechnologyTemplate.Where(x => !string.IsNullOrEmpty(x.MetaData)))
            try
            {
                var details = Json.Read<TechnologyDetails>(technology.MetaData);
                if (details != null)
                    details.Level = technology.Level;
                technology.TechnologyDetails = details;
            }
            catch (JsonException e)
            {
                technology.TechnologyDetails = null;
                config.Remarks.Add(
                    $"The details of technology {technology.Id}, level {technology.Level}, could not be read: {e.Message}"
                );
            }
        config.Remarks.Add($"Parse technologies for {watch.ElapsedMilliseconds}");
    }
}
