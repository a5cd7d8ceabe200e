/*
 * Resolves the current style through the same lookup as any other; an unknown id gives null.
 */
namespace Korvo.Settings.Content;

public sealed class CityConfig
{
    public string CurrentCityStyle;
    public List<CityStyle> CityStyles = [];

    public CityStyle GetCurrentStyle() => GetStyleById(CurrentCityStyle);

    public CityStyle GetStyleById(string id) => CityStyles.Find(x => x.StyleId == id);
}
