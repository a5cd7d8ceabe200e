/*
 * Adds nothing to CategoryItem except a factory that takes only the tab's id, so callers do not
 * pass the configuration.
 */
namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.Player.Categories;
using Korvo.Protocol;

/// <summary>A tab on the clan screen.</summary>
public sealed class BaseClanCategory(string id, DynamicConfig dynamicConfig) : CategoryItem(id, dynamicConfig)
{
    public sealed class CategoryFactory : Factory<string, BaseClanCategory>;
}
