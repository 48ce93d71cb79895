/*
 * Moves one shared background to the toggle given to SetSelectToggle, through a routine that each
 * new choice restarts from wherever the image stands.
 */
using System.Collections;
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Slides a background under the toggle that was switched on.</summary>
public sealed class UiToggleGroup : ToggleGroup
{
    private const float SlideSeconds = 0.2f;

    [Stored] public UiImage? m_BackGroup { get; set; }

    public void SetSelectToggle(UiToggle toggle)
    {
        if (!m_BackGroup.Alive())
            return;
        // Ends a slide still under way; otherwise two routines would write the same position in
        // each frame.
        StopAllRoutines();
        StartRoutine(Slide(m_BackGroup.Transform, toggle.Transform.Position));
    }

    private static IEnumerator Slide(Transform back, Vector3 target)
    {
        Vector3 start = back.Position with { Z = 0f };
        target.Z = 0f;
        for (float elapsed = 0f; elapsed < SlideSeconds;)
        {
            elapsed += Clock.DeltaTime;
            // The last frame may overshoot: 0.21 / 0.2 gives 1.05, which is clamped to 1.
            back.Position = Vector3.Lerp(start, target, Math.Clamp(elapsed / SlideSeconds, 0f, 1f));
            yield return Wait.EndOfFrame;
        }
        back.Position = target;
    }
}
