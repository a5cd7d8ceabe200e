/*
 * Renders the samples off screen and saves them as PNG files, failing if the interface reports a
 * fault. Show does the common work: it sets up the stage, loads texts and theme, creates the
 * sample, puts its controls into their states through Act, runs frames, and then hands over to the
 * caller's action, which saves. Ordinary samples give one picture each, while the sample Widgets
 * gives one for each of its children.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Saves a picture of every sample in content/ui/samples, for people to look at.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PictureTests : IDisposable
{
    const string Widgets = "Widgets";

    static readonly string Content = SourceContent.Folder;

    /// <summary>
    /// A new sample file becomes a test case by itself. Widgets is left out because it has its own
    /// test, and sorting makes the order independent of the file system.
    /// </summary>
    public static TheoryData<string> Samples =>
        [
            .. Directory
                .GetFiles(Path.Combine(Content, "ui/samples"), "*.xml")
                .Select(Path.GetFileNameWithoutExtension)
                .Except([Widgets])
                .Order(),
        ];

    [Theory]
    [MemberData(nameof(Samples))]
    public void Each_sample_is_rendered_without_errors(string name) =>
        Show(
            name,
            1280,
            720,
            (_, _, picture) => picture.Save(Path.Combine(SourceContent.Pictures, $"{name}.png"), Color.Parse("6F8F5A"))
        );

    [Fact]
    public void Each_widget_is_rendered_on_its_own() =>
        Show(
            Widgets,
            1920,
            1080,
            (sample, stage, picture) =>
            {
                var shown = sample.Transform.Children.Select(child => child.Object).ToArray();
                string[] partsOfOthers = ["List", "ProgressBar", "ScrollBar", "Window"]; // invisible on their own
                var all = Directory
                    .GetFiles(Path.Combine(Content, "ui/widgets"), "*.xml")
                    .Select(Path.GetFileNameWithoutExtension);
                // Each widget file needs a child of the same name in the sample, or an entry in
                // partsOfOthers. A new widget without either fails here.
                Assert.Empty(all.Except(partsOfOthers).Except(shown.Select(o => o.Name)));
                foreach (var widget in shown)
                {
                    foreach (var other in shown)
                        other.SetActive(other == widget);
                    // Frames must run after the switch, or the picture would still show the
                    // previous widget.
                    stage.Step(3);
                    picture.Save(
                        Path.Combine(SourceContent.Pictures, "widgets", $"{widget.Name}.png"),
                        Color.Parse("1B4A60"),
                        new(840, 480)
                    );
                }
            }
        );

    static void Show(
        string name,
        int width,
        int height,
        Action<SceneObject, InterfaceFixture, OffscreenUiRenderer> save
    )
    {
        using var picture = new OffscreenUiRenderer(width, height);
        using var stage = new InterfaceFixture(
            SourceContent.Provider,
            picture,
            SampleModels.ReadFile(Path.Combine(Content, "ui/samples/models.json"))
        );
        SourceContent.LoadTexts("en");
        UiTheme.Load(Path.Combine(Content, "ui"));
        Device.ReportSize(width, height);
        // The request comes before the view exists and is fulfilled once the template creates it.
        View.RequestShow(name);
        var sample = stage.ShowTemplate(name);
        foreach (var text in sample.GetComponentsInChildren<LocalizationTextComponent>())
            // Samples may contain texts instead of keys.
            if (text.GetKey() is { } key && Localization.Text(key).EndsWith(" null"))
                text.GetComponent<UniversalTextComponent>().SetText(key);
        // Comes before the frames, so that the pictures show the states and opened hints after
        // their transitions.
        Act(sample);
        stage.Step(45);
        save(sample, stage, picture);
        // Checked after saving, so that a faulty sample still leaves a picture to look at.
        Assert.Empty(stage.Faults);
    }

    /// <summary>Shows controls and hints in the state that their name starts with.</summary>
    static void Act(SceneObject sample)
    {
        foreach (
            var hint in sample.GetComponentsInChildren<TooltipSpawner>().Where(hint => hint.Name.StartsWith("open"))
        )
        {
            // Switched off first, so that it no longer acts on a hint that was opened without a
            // pointer.
            hint.GetComponent<TooltipOnHover>().Enabled = false;
            hint.ShowTooltip();
        }
        foreach (var control in sample.GetComponentsInChildren<Selectable>())
        {
            if (control.Name.StartsWith("hover"))
                control.OnPointerEnter(null);
            if (control.Name.StartsWith("pressed"))
                control.OnPointerDown(null);
            // Compares the whole name, unlike the cases above, because only one control can keep
            // the focus.
            if (control.Name == "focused")
                UiInput.SetFocus(control.Object);
        }
    }

    public void Dispose() => Localization.Reset();
}
