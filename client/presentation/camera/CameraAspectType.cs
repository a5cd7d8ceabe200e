namespace Korvo.Const;

/// <summary>The aspect ratios for which a camera point can have separate settings.</summary>
public enum CameraAspectType
{
    Aspect_4x3_1_33 = -10,
    Aspect_16x9_1_77 = 0,
    Aspect_16x8_2_00 = 10,
    Aspect_19x9_2_11 = 20,
    Aspect_22x9_2_44 = 30,
}
