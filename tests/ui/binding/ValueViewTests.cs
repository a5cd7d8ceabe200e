namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class ValueViewTests : BoundWindowFixture
{
    public sealed record Letter(bool IsNew, int Id = 0);

    public Letter Mail;
    /// <summary>
    /// Never assigned, so it stays null and serves as the second missing value in comparisons.
    /// </summary>
    public readonly Letter Nothing;
    public readonly SpecialReactiveProperty<int> Gold = new(5);
    public readonly SpecialReactiveProperty<int> Price = new(7);
    public readonly SpecialReactiveProperty<float> Share = new(0.2f);
    public string Gain;
    public int Reads;
    /// <summary>
    /// Each read raises the number, so even a debugger that evaluates this property changes the
    /// results.
    /// </summary>
    public int Counted => ++Reads;

    [Theory]
    [InlineData("@Test.Mail.IsNew", "no yes no no")]
    [InlineData("@!Test.Mail.IsNew", "yes no yes yes")]
    [InlineData("@Test.Mail != null", "no yes yes no")]
    [InlineData("@Test.Mail = null", "yes no no yes")]
    [InlineData("@Test.Mail.Id = @Test.Gold", "no no yes no")]
    [InlineData("@Test.Mail = @Test.Nothing", "no no no yes")] // The next test explains the first "no".
    public void A_condition_has_the_same_result_for_every_attribute(string rule, string states)
    {
        OpenWindow(
            $"<Object name='shown' active='{rule}'/><Box name='button' is='Button' interactable='{rule}' isChosen='{rule}'/>"
        );
        var seen = new List<string>();
        foreach (var mail in new Letter[] { null, new(IsNew: true), new(IsNew: false, Id: Gold.Value), null })
        {
            Mail = mail;
            UpdateWindow();
            bool holds = Window.FindDescendant("shown").ActiveSelf;
            // A rule for interactable or isChosen must not hide the object, as the same rule does
            // for active.
            Assert.True(Window.FindDescendant("button").ActiveSelf);
            Assert.Equal(holds, GetPart<Button>("button").Interactable);
            Assert.Equal(holds, GetPart<Box>("button").IsChosen);
            seen.Add(holds ? "yes" : "no");
        }
        Assert.Equal(states, string.Join(' ', seen));
    }

    /// <summary>
    /// A rule reads its second value only if the first exists. Until then, they count as different. Otherwise,
    /// "@Test.Mail.IsNew" would be true without any mail.
    /// </summary>
    [Fact]
    public void Two_missing_values_are_equal_only_once_both_have_been_read()
    {
        OpenWindow("<Object name='shown' active='@Test.Mail = @Test.Nothing'/>");
        bool AreEqual()
        {
            UpdateWindow();
            return Window.FindDescendant("shown").ActiveSelf;
        }

        Assert.False(AreEqual()); // The view has not read Nothing yet.
        // Now the first value exists, so the view goes on to read Nothing. The mail differs from
        // it, but from here on both have been read.
        Mail = new(IsNew: true);
        Assert.False(AreEqual());
        Mail = null;
        Assert.True(AreEqual());
    }

    [Fact]
    public void A_condition_is_updated_when_either_value_changes()
    {
        // The button can be used while Gold is at least Price: 5 against 7 is too little, 7
        // against 7 is enough, and 7 against 8 is too little again.
        OpenWindow(
            """
            <Box name="buy" is="Button"><Add is="ObjectVisibleDataView"><Set field="objects">
              <Item data="@Test.Gold" is="MoreThanOrEqual" dataCompareType="ByDataNameFromModel" compareDataObject="@Test.Price"
                typeAction="ChangeButtonInteractable"/>
            </Set></Add></Box>
            """
        );
        var buy = GetPart<Button>("buy");
        Assert.True(Gold.Value < Price.Value);
        Assert.False(buy.Interactable);

        Gold.Value = Price.Value;
        Assert.True(buy.Interactable);

        // This time the compared value changes and Gold does not, so the view must listen to both.
        Price.Value++;
        Assert.False(buy.Interactable);
    }

    /// <summary>
    /// Only a gain that ends in a percent sign goes through the format. "+20%" gets the space from
    /// the format and keeps its plus, while "+3" is shown unchanged.
    /// </summary>
    [Theory, InlineData("+20%", "+20 %"), InlineData("+3", "+3")]
    public void A_percentage_uses_the_format_of_the_language(string gain, string shown)
    {
        Localization.UpdateSystemLocale("""{"Dict":[{"Key":"format.percent","Value":"{0:0.#} %"}]}""");
        Gain = gain;
        OpenWindow("<Label name='gain' is='ShareDataView' data='@Test.Gain'/>");
        Assert.Equal(shown, GetPart<Label>("gain").Text);
    }

    [Fact]
    public void A_progress_bar_starts_a_new_animation_from_its_previous_target()
    {
        OpenWindow(
            "<Image name='bar' fillAmount='0'><Add is='ProgressDataView' data='@Test.Share' useAnimation='yes'/></Image>"
        );
        var bar = GetPart<Image>("bar");
        Assert.InRange(bar.FillAmount, 0.001, 0.1); // On its way to the first target.

        float firstTarget = Share.Value;
        // The old animation was still near its start. The new value makes the bar jump to 0.2 at
        // once, before any frame, and move on from there.
        Share.Value = 0.8f;
        Assert.Equal(firstTarget, bar.FillAmount);

        // The animation takes 90 of these frames.
        Fixture.Step(45, 0.025);
        // Half of the 90 frames have passed, so the bar should be near (0.2 + 0.8) / 2 = 0.5. The
        // 47 frames after that go slightly beyond the end.
        Assert.Equal((firstTarget + 0.8f) / 2, bar.FillAmount, 0.02f);
        Fixture.Step(47, 0.025);
        Assert.Equal(0.8f, bar.FillAmount);
    }

    [Fact]
    public void A_countdown_is_read_once_per_period_and_only_while_visible()
    {
        OpenWindow("<Label name='clock' is='UpdatedFormattedTextDataView' data='@Test.Counted' period='2'/>");
        Window.SetActive(false);
        // Drops the reads made while the window opened.
        Reads = 0;
        Fixture.Step(50, 0.1);
        Assert.Equal(0, Reads);

        // In five seconds, it is read at the start, after two seconds and after four. Its value is the number of reads.
        Window.SetActive(true);
        Fixture.Step(50, 0.1);
        Assert.Equal("3", GetPart<Label>("clock").Text);
    }

    [Fact]
    public void Several_update_messages_in_one_frame_cause_one_update()
    {
        OpenWindow("<Add is='ContextUpdater' updateOn='Bought Sold'/><Label text='@Test.Counted'/>");
        // Opening the window has already read the value, so the count starts again here.
        Reads = 0;

        // They arrive while the frame is running.
        Clock.NextFrame(() =>
        {
            Fixture.SendMessage("Bought");
            Fixture.SendMessage("Sold");
            Fixture.SendMessage("Bought");
        });
        Fixture.Step();
        Assert.Equal(1, Reads);

        // This message is not listed in updateOn. The two frames also show that no update was left
        // over from the messages before.
        Fixture.SendMessage("Other");
        Fixture.Step(2);
        Assert.Equal(1, Reads);
    }

    [Fact]
    public void A_ContextUpdater_lets_a_new_window_show_values_set_right_after_its_creation()
    {
        OpenWindow("<Add is='ContextUpdater'/><Label name='gain' text='@Test.Gain'/>");

        // Opens the same template again, because OpenWindow does not return before the first frames.
        var second = ResourceManager.Instance.Instantiate("Window", new(Fixture.Canvas.Transform));
        // Sets the value only once the second window exists, so its label can show it only by
        // reading again afterwards.
        second.OnLoadComplete += _ => Gain = "+3";
        Fixture.Step(8);
        Assert.Equal("+3", second.Handle.Result.FindDescendant("gain").GetComponent<Label>().Text);
    }

    [Fact]
    public void A_window_destroyed_by_a_cache_update_does_not_read_the_cache()
    {
        // Each window that reads "Counted" increases the number of reads.
        OpenWindow("<Label text='@Cache.Pick.Data.Counted'/>");
        var cache = Fixture.GetService<CacheDataController>();

        // This handler comes before that of the second window, which is therefore destroyed before it is updated.
        SceneObject second = null;
        // The handler captures the variable, not its value. It is still null here, but is set
        // before AddCacheData runs the handler.
        cache.SubscribeOnUpdate("Pick", (_, _) => second.Destroy());
        second = Fixture.ShowTemplate("Window");

        // The cached item is this test, so the path in the template ends at its Counted property.
        cache.AddCacheData("Pick", this);
        Assert.Equal(1, Reads); // By the first window.
    }

    [Fact]
    public void A_click_selects_the_bound_data_and_raises_the_event()
    {
        Mail = new(true, 42);
        // A click has to do two things in order: put the mail into the cache as "Pick", then raise
        // "Open" with its Id.
        OpenWindow(
            """
            <Box name="letter" is="Button">
              <Add is="AddToConcreteCacheDataView" data="@Test.Mail" cache="Pick"/>
              <Add is="CacheItemChangerDataView" data="@Test.Mail.Id" cacheItem="this" eventName="Open"/>
            </Box>
            """
        );
        var messages = new List<(string, object)>();
        // Reads the cache while the event is being handled. If the event came before the
        // selection, the recorded data would not be the mail.
        Fixture
            .GetService<UIMessenger>()
            .Subscribe(
                "Open",
                m => messages.Add((m.Parameters[0], Fixture.GetService<CacheDataController>().GetData("Pick")))
            );
        GetPart<Button>("letter").Click();
        Assert.Equal([("42", Mail)], messages);
    }
}
