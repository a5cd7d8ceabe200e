namespace Korvo.Game.DTO;

/// <summary>A change in what a building makes by itself.</summary>
/// <param name="resource">What it is about, with the new number; may be null.</param>
/// <param name="modified">What research and boosts make of that number.</param>
public abstract class ExtractedResourceRewardItem(
    string buildingId,
    BuildingUpdateRewardClientView reward,
    ShortItemDto resource,
    Func<long, long> modified,
    ItemFactory itemFactory
) : BaseBuildingRewardItem(buildingId, reward)
{
    public ItemBase ResourceItem { get; } = resource == null ? null : itemFactory.GetItem(resource, null);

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
