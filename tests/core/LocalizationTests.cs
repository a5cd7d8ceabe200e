namespace Korvo.Tests.Core;

using Korvo.Core;

public class LocalizationTests : IDisposable
{
    readonly LogRecorder _log = LogRecorder.Start();

    public void Dispose() => Localization.Reset();

    static string Table(params string[] entries) =>
        $$"""{"Dict":[{{string.Join(',', entries.Select(e => e.Split('=')).Select(e => $$"""{"Key":"{{e[0]}}","Value":"{{e[1]}}"}"""))}}]}""";

    [Fact]
    public void ANewLanguageReplacesOnlyTheTextsThatItHas()
    {
        Localization.Init(DeviceLanguage.English);
        Localization.UpdateLocale(Table("hello=Hello", "bye=Bye"), Table(), Table());

        Localization.ChangeLanguage(DeviceLanguage.Russian);
        Localization.UpdateLocale(Table("hello=Привет"), Table(), Table());
        Assert.Equal("Привет", "hello".Translate());
        Assert.Equal("ru_RU", Localization.CurrentLanguage.LanguageCode);
        Assert.Equal("ru", Localization.CurrentLanguage.LanguageCodeTwoLetters);
        Assert.Equal("Bye", "bye".Translate());
    }

    [Fact]
    public void LaterTablesWinAndADamagedOneIsSkipped()
    {
        Localization.UpdateLocale(Table("a=1", "b=2"), Table("a=3"), Table("b=4"));
        Localization.UpdateLocale("<html>", "", Table("a=5"));
        Assert.Equal("5", Localization.Text("a"));
        Assert.Equal("4", Localization.Text("b"));
        Assert.Equal(2, _log.Records.Count);
        Assert.Contains("INIT ERROR |Locale json is empty!", _log.Records);
    }

    [Fact]
    public void AMissingKeyShowsItself()
    {
        Assert.Equal("no.key  null", Localization.Text("no.key"));
        Assert.Equal("no.key ", "no.key".Translate(false));
        Assert.Equal("  null", Localization.Text(null));
        Localization.UpdateSystemLocale(Table("key=Text"));
        Localization.DisableLocalization = true;
        Assert.Equal("key", Localization.Text("key"));
    }

    [Fact]
    public void TipsComeInTheOrderOfTheirFirstMerge()
    {
        Localization.UpdateSystemLocale(Table("loading_tip_2=b", "other=x", "loading_tip_1=a"));
        Localization.UpdateSystemLocale(Table("loading_tip_2=c"));
        Assert.Equal(["c", "a"], Localization.GetLocalesWithKey("loading_tip"));
    }

    [Fact]
    public void EveryLanguageWritesNumbersAndDatesLikeARealCulture()
    {
        foreach (var (language, code) in Localization.ALL_LANGUAGES)
        {
            Localization.ChangeLanguage(language);
            // Without a country that does not exist: not every system has a culture for that.
            Assert.Equal(code == "en_EN" ? "en" : code.Replace('_', '-'), Localization.Culture.Name);
        }
    }

    [Fact]
    public void LanguagesAreFoundByIndexAndName()
    {
        Assert.Equal(DeviceLanguage.English, Localization.GetLanguageByIndex(-1));
        Assert.Equal(DeviceLanguage.English, Localization.GetLanguageByIndex(12));
        Assert.Equal(DeviceLanguage.Korean, Localization.GetLanguageByIndex(11));
        Assert.Equal(1, Localization.GetIndexByLanguage(DeviceLanguage.Chinese));
        Assert.Equal(0, Localization.GetIndexByLanguage(DeviceLanguage.Russian));
        Localization.Init(DeviceLanguage.Chinese);
        Assert.Equal(DeviceLanguage.English, Localization.CurrentLanguage.Language);
        Localization.ChangeLanguage(DeviceLanguage.Russian);
        Assert.Equal(-1, Localization.GetCurrentLanguageIndexFromSortedDictionary());
        Localization.UpdateLocale(Table(), Table(), Table());
        Assert.Equal(8, Localization.GetCurrentLanguageIndexFromSortedDictionary());
        Assert.Equal("Russian", Localization.GetLocalKeyByCodeFromSortedDictionary("ru_RU"));
        Assert.Equal("", Localization.GetLocalKeyByCodeFromSortedDictionary("zh-CN"));
        Assert.Equal("ru_RU", Localization.GetLocalKeyByStringFromSortedDictionary("Russian"));
        Assert.Equal("", Localization.GetLocalKeyByStringFromSortedDictionary("Klingon"));
    }
}
