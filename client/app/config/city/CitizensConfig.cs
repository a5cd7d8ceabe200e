/*
 * Finds a citizen by id, or null if none matches, and keeps the citizen's images, path, animations
 * and movement settings together in one entry.
 */
namespace Korvo.Settings.Content;

using Korvo.CityTraffic;
using Korvo.Engine;

public sealed class CitizensConfig
{
    public List<CitizenConfig> Citizens = [];

    public CitizenConfig GetCitizen(string id) => Citizens.Find(x => x.Id == id);
}

/// <summary>A citizen who walks through the city and requests items.</summary>
public sealed class CitizenConfig : ConfigEntry
{
    public string Id;
    public string Name;
    public ContentReference Icon;
    public ContentReference IconSmall;
    public ContentReference IconSmallWithoutBorder;
    public ContentReference BubleIcon;
    public ContentReference ImageTop;
    public ContentReference BubbleTop;
    public ContentReference PointerImage;
    public string UnitVisualId;
    public CustomPath CustomPath;
    public CustomAnim[] CustomAnims = [];
    /// <summary>
    /// An entry that leaves this out gets 1, not 0. In the same way, IsCourier starts true and must
    /// be turned off explicitly.
    /// </summary>
    public float MovementSpeed = 1;
    public bool IsCourier = true;
}
