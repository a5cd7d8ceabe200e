namespace Korvo.Settings.Content;

/// <summary>What differs between test groups of players.</summary>
public sealed class ABTestGroupsConfig
{
    public List<LabyrinthOpenData> LabyrinthOpenDatas = [];
    public List<OfferPriceData> OfferPriceDatas = [];

    public LabyrinthOpenData GetLabyrinthOpenData(string groupId) => LabyrinthOpenDatas.Find(x => x.GroupId == groupId);

    [Unused]
    public OfferPriceData GetOfferPriceData(string groupId) => OfferPriceDatas.Find(x => x.GroupId == groupId);

    /// <summary>The mission that opens the labyrinth for a group.</summary>
    public sealed class LabyrinthOpenData : ConfigEntry
    {
        public string GroupId;
        public string MissionId;

        [Unused]
        public string UnlockDescriptionLocale;
    }

    /// <summary>A group whose offers tell their price differently.</summary>
    public sealed class OfferPriceData : ConfigEntry
    {
        public string GroupId;
    }
}
