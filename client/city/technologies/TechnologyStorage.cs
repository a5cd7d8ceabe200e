namespace Korvo.Game.Technology;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>
/// The technology tree with the player's progress, and the school levels that unlock its columns. If the tables contain
/// several trees, only the first one is stored.
/// </summary>
public sealed class TechnologyStorage(
    DynamicConfig dynamicConfig,
    TechnologyItem.TechnologyItemFactory technologyItemFactory,
    Lazy<PlayerHouses> playerHouses,
    SpecialReactiveProperty<ClientConfigs> clientConfigs
)
{
    /// <summary>The school level that each column requires.</summary>
    Dictionary<int, int> _requiredBuildingLevels = [];
    int _maximumColumn;

    public List<TechnologyTree> TechnologyTrees { get; } = [];
    public List<TechnologyBuildingData> BuildingLevels { get; } = [];

    /// <summary>The highest school level that a column requires.</summary>
    public int MaximumRequiredBuilding { get; private set; }

    public void SetItems(List<TechnologyDto> technologyDtos)
    {
        _requiredBuildingLevels = [];
        _maximumColumn = 0;
        MaximumRequiredBuilding = 0;
        foreach (string tab in GetTreeNames())
        {
            var tree = GetTree(tab);
            if (tree != null)
                tree.UpdateData(technologyDtos);
            else
                tree = CreateTree(technologyDtos, tab);

            foreach (var item in tree.TechnologyItems)
                CollectBuildingLevels(item);
            tree.CalculateResearchProgress();
        }
        CreateBuildingLevels(_requiredBuildingLevels, _maximumColumn, TechnologyTrees.FirstOrDefault());
    }

    /// <summary>Creates a tree, and stores it if it is the first one. Screens show no others.</summary>
    TechnologyTree CreateTree(List<TechnologyDto> technologyDtos, string tab)
    {
        var tree = new TechnologyTree();
        tree.SetTechnologyData(tab, GenerateTechnologyItems(technologyDtos, tab));
        if (TechnologyTrees.Count == 0)
            TechnologyTrees.Add(tree);
        return tree;
    }

    public List<string> GetTreeNames() => [.. dynamicConfig.TechnologyScheme.Select(scheme => scheme.Tab).Distinct()];

    public TechnologyTree GetTree(string treeId) => TechnologyTrees.Find(tree => tree.TreeId == treeId);

    public TechnologyItem GetTechnology(string id)
    {
        foreach (var tree in TechnologyTrees)
        foreach (var item in tree.TechnologyItems)
            if (item.Scheme.Id == id)
                return item;
        return null;
    }

    [Unused]
    public static TechnologyTemplateDto GetTechnologyConfig(
        string id,
        List<TechnologyTemplateDto> technologyTemplateDtos
    ) => technologyTemplateDtos.Find(template => template.Id == id);

    public List<TechnologyItem> GenerateTechnologyItems(List<TechnologyDto> technologyDtos, string treeName)
    {
        var items = new List<TechnologyItem>();
        foreach (var scheme in dynamicConfig.TechnologyScheme.Where(scheme => scheme.Tab == treeName))
        {
            // The table lists the levels in order.
            var levels = dynamicConfig.TechnologyTemplate.FindAll(template => template.Id == scheme.Id);
            if (levels.Count == 0)
            {
                VantorLog.Log(LogCategory.PLAYER_STATE, $"Can't find technology config for scheme_id: {scheme.Id}");
                continue;
            }

            var technologiesConfig = clientConfigs.Value.TechnologiesConfig;
            if (!technologiesConfig.TryGetTechnology(levels[0].VisualId, out var visualConfig))
                technologiesConfig.TryGetTechnology("default", out visualConfig);

            var item = technologyItemFactory.Create();
            item.Scheme = scheme;
            item.ServerData = new()
            {
                Id = scheme.Id,
                Level = technologyDtos.Find(dto => dto.Id == scheme.Id)?.Level ?? 0,
            };
            item.SetConfigs(levels, visualConfig);
            item.CreatePriceItems();
            item.CreateRequirements();
            if (scheme.Column == 0)
                levels[0].Root = true; // A root of the tree, not of a faction.
            items.Add(item);
        }
        return items;
    }

    // ---- the school ----

    /// <summary>
    /// Returns the first column that requires a higher school level. If there is none, returns the last column.
    /// </summary>
    public int GetColumnIndexByBuildingLevel(int buildingLevel)
    {
        for (int column = 0; column < _maximumColumn; column++)
            if (_requiredBuildingLevels.TryGetValue(column, out int level) && level > buildingLevel)
                return column;
        return _maximumColumn;
    }

    /// <summary>Whether this is the last column that requires a school level.</summary>
    public bool IsMaximumStepReached(int columnIndex) => columnIndex >= _maximumColumn;

    void CollectBuildingLevels(TechnologyItem item)
    {
        int column = item.Scheme.Column;
        // The school is the only building that technologies require.
        foreach (var building in item.Configs[0].Requirements.Where(requirement => requirement.Type == ItemType.BUILD))
        {
            int level = (int)building.Value;
            _requiredBuildingLevels.TryAdd(column, level);
            if (_requiredBuildingLevels[column] != level)
                VantorLog.LogError(
                    LogCategory.PLAYER_STATE,
                    $"Attention! Technology tree contains different building requirements in the same column {column}. Technology {item.Configs[0].Id}"
                );
            _maximumColumn = Math.Max(_maximumColumn, column);
            MaximumRequiredBuilding = Math.Max(MaximumRequiredBuilding, level);
        }
    }

    /// <summary>Creates the marks above the columns of the tree, with the school level that each requires.</summary>
    public void CreateBuildingLevels(
        Dictionary<int, int> requiredBuildings,
        int maximumColumn,
        TechnologyTree technologyTree
    )
    {
        BuildingLevels.Clear();
        var school = playerHouses.Value.GetHouseByType(HousesConst.SCHOOL_HOUSE);
        int previousLevel = -1;
        for (int column = 0; column <= maximumColumn; column++)
        {
            if (!requiredBuildings.TryGetValue(column, out int level))
            {
                // The tables usually define a level for each column. Otherwise, assumes one level for each column.
                BuildingLevels.Add(new(targetLevel: column + 1, school, isHidden: false, isBigColumn: false));
                continue;
            }

            bool isBigColumn = technologyTree?.IsColumnHasBigIcons(column) ?? false;
            BuildingLevels.Add(new(targetLevel: level, school, isHidden: level == previousLevel, isBigColumn));
            previousLevel = level;
        }
    }
}
