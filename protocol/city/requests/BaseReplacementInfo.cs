namespace Korvo.Game.ItemRequests;

/// <summary>The kinds of items that a citizen also accepts in place of the requested one.</summary>
[Discriminator("ItemType")]
public class BaseReplacementInfo
{
    public ItemType ItemType;
}

[Variant(ItemType.ITEM)]
public sealed class ArtifactReplacemenReplacetInfo : BaseReplacementInfo
{
    public List<ArtifactType> ArtifactTypes = [];
}
