namespace Korvo.Game.DTO;

/// <summary>A change in what a building makes by itself.</summary>
/// <param name="resource">What it is about, with the new number; may be null.</param>
public abstract class ExtractedResourceRewardItem(
    string buildingId,
    BuildingUpdateRewardClientView reward,
    ShortItemDto resource,
    ItemFactory itemFactory
) : BaseBuildingRewardItem(buildingId, reward)
{
    public ItemBase ResourceItem { get; } = resource == null ? null : itemFactory.GetItem(resource, null);

    protected long Amount { get; } = resource?.Value ?? 0;
}

public sealed class ExtractedResourceLimitRewardItem(
    string buildingId,
    BuildingUpdateRewardClientView reward,
    ShortItemDto resource,
    ItemFactory itemFactory
) : ExtractedResourceRewardItem(buildingId, reward, resource, itemFactory)
{
    public long ExtractedResourceLimit => Amount;
}

public sealed class ExtractedResourceProductivityRewardItem(
    string buildingId,
    BuildingUpdateRewardClientView reward,
    ShortItemDto resource,
    ItemFactory itemFactory
) : ExtractedResourceRewardItem(buildingId, reward, resource, itemFactory)
{
    public long NewProductivity => Amount;
}
