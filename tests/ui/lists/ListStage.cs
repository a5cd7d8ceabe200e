namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

/// <summary>The base of tests with a single list, named "list", which shows <see cref="Things"/>.</summary>
public abstract class ListStage : BoundWindowTests
{
    public record Thing(string Name);

    public sealed record Rune(string Name) : Thing(Name);

    public sealed record Stray(string Name) : Thing(Name);

    public object Things;

    /// <summary>The events of the list: +1 added, -1 removed, ?1 reserved, ! complete.</summary>
    readonly List<string> _told = [];

    protected void OpenList(string list, params (string, string)[] files)
    {
        Device.Resize(1920, 1080); // One pixel of the pointer must be one unit, whatever size the last test used.
        Open(
            list.Replace("/>", " name='list' data='@Test.Things'/>"),
            [
                .. Widgets,
                .. files,
                ("Line.xml", "<Label is='SubDataViewModel' text='@Name' rect='center 100x100'/>"),
                ("Fancy.xml", "<Label is='SubDataViewModel' text='@Name *{0}*' rect='center 100x100'/>"),
                ("Gap.xml", "<Label text='-'/>"),
            ]
        );
        if (Part<IPrefabSpawner>("list") is not { } spawner)
            return;
        spawner.OnObjectAdded += (index, _) => _told.Add($"+{index}");
        spawner.OnObjectRemoved += (index, _) => _told.Add($"-{index}");
        spawner.OnObjectReserved += index => _told.Add($"?{index}");
        spawner.OnCompleteUpdate += () => _told.Add("!");
    }

    protected static List<Thing> Numbered(int count) => [.. Enumerable.Range(0, count).Select(i => new Thing($"{i}"))];

    protected ScrollView Scroll => Part<ScrollView>("list");
    protected float Scrolled => Scroll.Content.AnchoredPosition.Y;
    protected int Made => Window.GetComponentsInChildren<UICarouselPoolMediator>().Length;

    /// <summary>The labels of the visible elements, row by row.</summary>
    protected Label[] Elements =>
        [
            .. Window
                .GetComponentsInChildren<UICarouselPoolMediator>(false)
                .Select(element => element.Object.GetComponentInChildren<Label>())
                .OrderBy(label => -MathF.Round(label.Transform.Position.Y, 2))
                .ThenBy(label => label.Transform.Position.X),
        ];

    protected string Shown => string.Join(' ', Elements.Select(label => label.Text));

    protected string Show(object things, int frames = 80)
    {
        Things = things;
        Update(frames);
        return Shown;
    }

    /// <summary>Returns the events since the last call.</summary>
    protected string Told()
    {
        string told = string.Join(' ', _told);
        _told.Clear();
        return told;
    }

    protected void ScrollTo(float y, int frames = 30)
    {
        Scroll.Content.AnchoredPosition = new(0, y);
        Stage.Step(frames);
    }

    /// <summary>Starts a drag in the middle of the window, but does not release the pointer.</summary>
    protected void Pull(Vector2 step, int frames)
    {
        var pointer = new Vector2(Device.Width, Device.Height) / 2;
        Device.MovePointer(pointer);
        Device.PressPointer();
        for (int i = 0; i < frames; i++)
        {
            Device.MovePointer(pointer += step);
            Stage.Step();
        }
    }

    protected void LetGo(int frames)
    {
        Device.ReleasePointer();
        Stage.Step(frames);
    }
}
