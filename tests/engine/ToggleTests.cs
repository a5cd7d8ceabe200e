/*
 * Checks how toggles that share a group switch each other off, whether they are set silently, join
 * late or get destroyed. Each test builds its toggles on the fixture's canvas, around the one
 * group that the constructor adds to that canvas.
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class ToggleTests : IDisposable
{
    readonly GameFixture _fixture = new();
    readonly ToggleGroup _group;

    public ToggleTests() => _group = _fixture.Canvas.AddComponent<ToggleGroup>();

    public void Dispose() => _fixture.Dispose();

    Toggle AddToggle(bool isActive = true)
    {
        var o = _fixture.CreateUiObject("toggle", _fixture.Canvas);
        // Set before the component is added, so an inactive toggle has never been active when it
        // joins the group.
        o.SetActive(isActive);
        var toggle = o.AddComponent<Toggle>();
        toggle.Group = _group;
        return toggle;
    }

    [Fact]
    public void SetWithoutNotify_also_switches_the_others_off_silently()
    {
        var first = AddToggle();
        var second = AddToggle();
        first.IsOn = true;
        // Added after first was switched on, so a notification caused by the next step fails the
        // test.
        first.Changed += _ => Assert.Fail("Changed was raised.");

        second.SetWithoutNotify(true);

        Assert.True(second.IsOn);
        Assert.False(first.IsOn);
    }

    [Fact]
    public void A_toggle_that_joins_a_group_while_it_is_on_switches_the_others_off()
    {
        var first = AddToggle();
        first.IsOn = true;
        var second = _fixture.CreateUiObject("toggle", _fixture.Canvas).AddComponent<Toggle>();
        second.IsOn = true;

        second.Group = _group;

        Assert.True(second.IsOn);
        Assert.False(first.IsOn);
    }

    [Fact]
    public void A_destroyed_toggle_leaves_its_group_even_if_it_was_never_active()
    {
        var toggle = AddToggle(isActive: false);
        toggle.IsOn = true;

        toggle.Object.Destroy();
        AddToggle().IsOn = true;

        Assert.True(toggle.IsOn); // The group has not switched it off.
    }
}
