/*
 * Holds the technologies of a tab and derives from them the progress of each faction.
 * SetTechnologyData fills the tree and UpdateData later changes levels in the existing items. The
 * progress is a stored copy, so CalculateResearchProgress must run again after either of them.
 */
namespace Korvo.Game.Technology;

using Korvo.Core.DataProvider;
using Korvo.Game.DTO;

/// <summary>The technologies of one tab.</summary>
public sealed class TechnologyTree
{
    [IsKey]
    public string TreeId { get; private set; }
    public List<TechnologyItem> TechnologyItems { get; private set; } = [];

    public void SetTechnologyData(string treeId, List<TechnologyItem> technologyItems)
    {
        TreeId = treeId;
        TechnologyItems = technologyItems;
    }

    /// <summary>Updates the levels of the technologies in the list. Other technologies are unchanged.</summary>
    public void UpdateData(List<TechnologyDto> technologyDtos)
    {
        foreach (var item in TechnologyItems)
        foreach (var dto in technologyDtos)
            if (dto.Id == item.Scheme.Id)
                item.ServerData.Level = dto.Level;
    }

    /// <summary>Stores the progress within each faction in the faction's root technology.</summary>
    public void CalculateResearchProgress()
    {
        foreach (var root in TechnologyItems)
        {
            if (!root.IsRootTechnology || root.Faction == FactionType.None)
                continue;
            // Roots are left out, so a faction's own root does not count towards its progress.
            var learnable = TechnologyItems.FindAll(item => !item.IsRootTechnology && item.Faction == root.Faction);
            if (learnable.Count == 0)
                continue;

            // Counts levels, not technologies: two with 3 and 5 levels, learned up to 1 and 5,
            // give 6 of 8.
            int learnedLevels = learnable.Sum(item => item.Level);
            int allLevels = learnable.Sum(item => item.Configs.Count);
            root.SetFractionData(learnedLevels, allLevels);
        }
    }

    /// <summary>
    /// A technology without a visual config is not small, so it makes its column big. A column
    /// without technologies is not big.
    /// </summary>
    public bool IsColumnHasBigIcons(int column) =>
        TechnologyItems.Exists(item => item.Scheme.Column == column && !item.IsSmall);
}
