namespace Korvo.ContentBuilder.Models;

/// <summary>Proportions, as multipliers of the standard figure of 2.6 heads.</summary>
public sealed record Build(float Size = 1, float Head = 1, float Torso = 1, float Arm = 1, float Leg = 1, float Wide = 1);

/// <summary>A figure as data: names of parts, and colours. A new hero costs one line, and a new part serves all.</summary>
/// <param name="Parts">Names in <see cref="FigureParts"/>, separated by blanks.</param>
public sealed record Look(string Name, Build Build, Paint Skin, Paint Hair, Paint Main, Paint Second, Paint Metal, string Parts,
    string Weapon = "", string Shield = "");
