namespace Korvo.Settings.Content;

/// <summary>The differences between test groups of players.</summary>
public sealed class ABTestGroupsConfig
{
    public List<LabyrinthOpenData> LabyrinthOpenDatas = [];
    public List<OfferPriceData> OfferPriceDatas = [];

    public LabyrinthOpenData GetLabyrinthOpenData(string groupId) => LabyrinthOpenDatas.Find(x => x.GroupId == groupId);

    [Unused]
    public OfferPriceData GetOfferPriceData(string groupId) => OfferPriceDatas.Find(x => x.GroupId == groupId);

    /// <summary>The mission that unlocks the labyrinth for a test group.</summary>
    public sealed class LabyrinthOpenData : ConfigEntry
    {
        public string GroupId;
        public string MissionId;

        [Unused]
        public string UnlockDescriptionLocale;
    }

    /// <summary>A test group whose offers show their price differently.</summary>
    public sealed class OfferPriceData : ConfigEntry
    {
        public string GroupId;
    }
}
