namespace Korvo.Game.Technology;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>One technology of a tree, with all its levels.</summary>
public sealed class TechnologyItem(TechnologySchemeTemplateModel scheme, List<TechnologyTemplateModel> configs, TechnologyConfig technologyVisualConfig)
{
    public TechnologyDto ServerData = new() { Id = scheme.Id };
    public TechnologySchemeTemplateModel Scheme => scheme;
    /// <summary>One entry for each level.</summary>
    public List<TechnologyTemplateModel> Configs => configs;

    public int Level => ServerData.Level;
    public bool IsMaxLevelReached => Level == scheme.MaxLevel;
    public string LocalizedName => technologyVisualConfig?.NameKey.Translate() ?? "";
}
