namespace Korvo.Game.ItemRequests;

/// <summary>Which of the player's items may be given in place of the one asked for.</summary>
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
