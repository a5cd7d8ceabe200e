namespace Korvo.Game.Technology;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>What there is to research, and how far the player has come in it.</summary>
public sealed class TechnologyStorage(DynamicConfig dynamicConfig, SpecialReactiveProperty<ClientConfigs> clientConfigs)
{
    public List<TechnologyTree> TechnologyTrees { get; } = [];

    /// <summary>Technologies that the list does not name keep their levels.</summary>
    public void SetItems(List<TechnologyDto> technologyDtos)
    {
        foreach (string tab in dynamicConfig.TechnologyScheme.Select(scheme => scheme.Tab).Distinct())
            if (GetTree(tab) == null) TechnologyTrees.Add(new(tab, GenerateTechnologyItems(tab)));
        foreach (var dto in technologyDtos)
            if (GetTechnology(dto.Id) is { } item) item.ServerData = dto;
    }

    public TechnologyTree GetTree(string treeId) => TechnologyTrees.Find(tree => tree.TreeId == treeId);

    public TechnologyItem GetTechnology(string id)
    {
        foreach (var tree in TechnologyTrees)
            foreach (var item in tree.TechnologyItems)
                if (item.Scheme.Id == id) return item;
        return null;
    }

    List<TechnologyItem> GenerateTechnologyItems(string treeName)
    {
        var items = new List<TechnologyItem>();
        foreach (var scheme in dynamicConfig.TechnologyScheme.Where(scheme => scheme.Tab == treeName))
        {
            var levels = dynamicConfig.TechnologyTemplate.FindAll(template => template.Id == scheme.Id);
            if (levels.Count == 0)
            {
                VantorLog.Log(LogCategory.PLAYER_STATE, $"Can't find technology config for scheme_id: {scheme.Id}");
                continue;
            }
            var looks = clientConfigs.Value.TechnologiesConfig;
            if (!looks.TryGetTechnology(levels[0].VisualId, out var look)) looks.TryGetTechnology("default", out look);
            items.Add(new(scheme, levels, look));
        }
        return items;
    }
}
