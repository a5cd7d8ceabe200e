namespace Korvo.Game.DTO;

/// <summary>A new limit or speed for the resource that a building produces.</summary>
/// <param name="resource">The resource, with the new value as its count; may be null.</param>
/// <param name="modified">Applies research and boosts to the value.</param>
public abstract class ExtractedResourceRewardItem(
    string buildingId,
    BuildingUpdateRewardClientView reward,
    ShortItemDto resource,
    Func<long, long> modified,
    ItemFactory itemFactory
) : BaseBuildingRewardItem(buildingId, reward)
{
    public ItemBase ResourceItem { get; } = resource == null ? null : itemFactory.GetItem(resource);

    protected long Amount => modified(resource?.Value ?? 0);
}

public sealed class ExtractedResourceLimitRewardItem(
    string buildingId,
    BuildingUpdateRewardClientView reward,
    ShortItemDto resource,
    Func<long, long> modified,
    ItemFactory itemFactory
) : ExtractedResourceRewardItem(buildingId, reward, resource, modified, itemFactory)
{
    public long ExtractedResourceLimit => Amount;
}

public sealed class ExtractedResourceProductivityRewardItem(
    string buildingId,
    BuildingUpdateRewardClientView reward,
    ShortItemDto resource,
    Func<long, long> modified,
    ItemFactory itemFactory
) : ExtractedResourceRewardItem(buildingId, reward, resource, modified, itemFactory)
{
    public long NewProductivity => Amount;
}
