/*
 * Turns the input of each frame into calls on components. Step runs each pointer through
 * StepPointer, which finds the hit and then hovers, presses, drags and releases in that order;
 * wheel and direction keys follow. What a press finds (Pressed, ClickTarget, Dragged) stays in the
 * PointerData until the release, so later events reach the same objects wherever the pointer is.
 * Listeners are found by FindListener and called through DeliverTo. All state is static and is
 * dropped by Reset.
 */
using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// Brings what fingers, mouse and direction keys do to the canvases: always to the topmost graphic that takes pointers,
/// and from there to the nearest object upward that listens.
/// </summary>
public static class PointerEvents
{
    /// <summary>
    /// Keyed by finger id. Must stand above _mouse, whose initializer already stores its entry
    /// here.
    /// </summary>
    private static readonly Dictionary<int, PointerData> Fingers = [];
    /// <summary>
    /// Kept apart from Fingers because they share id 0 with the left button; index 0 is mouse
    /// button 1.
    /// </summary>
    private static readonly PointerData[] OtherButtons = [new(0, PointerButton.Right), new(0, PointerButton.Middle)];
    private static readonly List<SceneObject> Path = [];
    /// <summary>
    /// The same object as the entry for finger 0, so a touch with that id and the hovering mouse
    /// share one state.
    /// </summary>
    private static PointerData _mouse = Finger(0);
    private static SceneObject? _selected;

    /// <summary>So far a pressed pointer may tremble, in pixels.</summary>
    public static float DragThreshold { get; set; } = 8f;

    /// <summary>The object that keys speak to.</summary>
    public static SceneObject? Selected => _selected.Alive() && _selected.ActiveInHierarchy ? _selected : null;

    /// <summary>Keys belong to a text that is being written.</summary>
    public static bool IsTyping => Selected?.GetComponent<InputField>() != null;

    public static void Select(SceneObject? target)
    {
        SceneObject? old = Selected;
        if (old == target)
            return;
        // Stored before the calls, so that listeners who ask for Selected already get the new
        // object. The old one hears of it first, but not if it is dead or inactive, since Selected
        // is then null.
        _selected = target;
        if (old != null)
            Deliver<ISelect>(old, static listener => listener.OnDeselected());
        if (target.Alive())
            Deliver<ISelect>(target, static listener => listener.OnSelected());
    }

    /// <summary>A control that goes out of use is no longer selected, so that it can be chosen anew when it comes back.</summary>
    internal static void Forget(SceneObject gone)
    {
        if (_selected == gone)
            _selected = null;
    }

    /// <summary>Whether a canvas takes this finger (0 is the mouse).</summary>
    public static bool IsOverCanvas(int pointerId = 0) => Fingers.TryGetValue(pointerId, out PointerData? pointer) && pointer.Hit != null;

    /// <summary>Everything that takes pointers at this place, topmost first.</summary>
    public static void FindHits(Vector2 screenPoint, List<PointerHit> hits) => HitTest.All(screenPoint, hits);

    /// <summary>The nearest object upward that listens to this kind of event.</summary>
    public static SceneObject? FindListener<T>(SceneObject? from) where T : class
    {
        for (Transform? node = from?.Transform; node != null; node = node.Parent)
        {
            if (Listens<T>(node.SceneObject))
                return node.SceneObject;
        }
        return null;
    }

    /// <summary>Clicks an object as if the player had done it.</summary>
    public static bool Click(SceneObject target, PointerData? e = null) =>
        Deliver<IPointerClick>(target, e ?? _mouse, static (listener, e) => listener.OnPointerClick(e));

    /// <summary>Calls every running listener on the object; false when there is none.</summary>
    public static bool Deliver<T>(SceneObject? target, PointerData e, Action<T, PointerData> call) where T : class =>
        DeliverTo(target, (e, call), static (T listener, (PointerData Event, Action<T, PointerData> Call) with) => with.Call(listener, with.Event));

    internal static void Step()
    {
        InputState input = Platform.Input;
        // While the panels want the mouse, new touches are skipped, but one that is already down
        // goes on to its release.
        bool closed = DevPanels.WantsMouse;
        IReadOnlyList<Touch> touches = input.Touches;
        bool isMouseDown = false;
        for (int i = 0; i < touches.Count; i++)
        {
            Touch touch = touches[i];
            isMouseDown |= touch.FingerId == 0;
            if (closed && touch.Phase == TouchPhase.Began)
                continue;
            StepPointer(Finger(touch.FingerId), touch.Position, touch.DeltaPosition, touch.Phase == TouchPhase.Began,
                touch.Phase is TouchPhase.Ended or TouchPhase.Canceled, touch.Phase == TouchPhase.Canceled);
            // A lifted finger is no longer over anything, so it leaves what it had entered. The
            // mouse stays where it is and keeps hovering.
            if (touch.FingerId != 0 && touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
                Leave(touch.FingerId);
        }
        // With no touch of id 0, the mouse only hovers: nothing begins or ends, and a closed
        // screen gives it no hit.
        if (!isMouseDown)
            StepPointer(_mouse, input.MousePosition, input.MouseDelta, false, false, false, closed);
        for (int i = 0; i < OtherButtons.Length; i++)
        {
            int button = i + 1;
            // The frame of the release counts too, although the button is up by then; without it
            // Release would not run.
            if (input.WasMousePressed(button) && !closed || input.IsMouseDown(button) || input.WasMouseReleased(button))
                StepPointer(OtherButtons[i], input.MousePosition, input.MouseDelta, input.WasMousePressed(button), input.WasMouseReleased(button), false);
        }
        // Comes after the pointers, so that it uses the hit found in this frame.
        if (input.Wheel != Vector2.Zero && !closed)
            Scroll(input.Wheel);
        StepKeys(input);
    }

    internal static void Reset()
    {
        // Cleared before Finger is called, which would otherwise return the old mouse. No exit,
        // release or deselect calls are made.
        Fingers.Clear();
        _mouse = Finger(0);
        for (int i = 0; i < OtherButtons.Length; i++)
            OtherButtons[i] = new(0, (PointerButton)(i + 1));
        _selected = null;
    }

    private static PointerData Finger(int id)
    {
        if (!Fingers.TryGetValue(id, out PointerData? pointer))
            Fingers[id] = pointer = new(id);
        return pointer;
    }

    private static void Leave(int finger)
    {
        if (!Fingers.Remove(finger, out PointerData? pointer))
            return;
        // Without a hit the path in Hover is empty, so each object still entered gets its exit.
        pointer.Hit = null;
        Hover(pointer);
    }

    private static void StepPointer(PointerData pointer, Vector2 position, Vector2 delta, bool began, bool ended, bool canceled, bool closed = false)
    {
        pointer.Position = position;
        pointer.Delta = delta;
        pointer.Hit = closed ? null : HitTest.First(position);
        // A pressed or dragging pointer keeps the camera of its press, even over a graphic seen by
        // another one.
        if (pointer.Pressed == null && !pointer.IsDragging)
            pointer.Camera = pointer.Hit?.Camera;
        if (pointer.Button == PointerButton.Left)
            Hover(pointer);
        if (began)
            Press(pointer);
        if (delta != Vector2.Zero)
            Drag(pointer);
        if (ended)
            Release(pointer, canceled);
    }

    /// <summary>Everything from the hit object up to the root counts as entered.</summary>
    private static void Hover(PointerData pointer)
    {
        // Compares the new path with what was entered before. Going from one child to its sibling
        // exits the first and enters the second, while their common parent hears nothing. Exits
        // come before enters.
        Path.Clear();
        for (Transform? node = pointer.Hit?.Graphic.Transform; node != null; node = node.Parent)
            Path.Add(node.SceneObject);
        List<SceneObject> entered = pointer.Entered;
        for (int i = 0; i < entered.Count; i++)
        {
            if (Path.Contains(entered[i]))
                continue;
            SceneObject left = entered[i];
            // Taken out before the call, and the index steps back so that the next entry, which
            // has moved into this place, is not skipped.
            entered.RemoveAt(i--);
            Deliver<IPointerExit>(left, pointer, static (listener, e) => listener.OnPointerExit(e));
        }
        for (int i = 0; i < Path.Count; i++)
        {
            if (entered.Contains(Path[i]))
                continue;
            entered.Add(Path[i]);
            Deliver<IPointerEnter>(Path[i], pointer, static (listener, e) => listener.OnPointerEnter(e));
        }
    }

    private static void Press(PointerData pointer)
    {
        SceneObject? target = pointer.Hit?.SceneObject;
        pointer.PressPosition = pointer.Position;
        pointer.Camera = pointer.Hit?.Camera;
        // A left press where nothing upward can be selected passes null and so clears the
        // selection.
        if (pointer.Button == PointerButton.Left)
            Select(FindListener<ISelect>(target));
        pointer.ClickTarget = FindListener<IPointerClick>(target);
        // An object that only takes clicks still counts as pressed, and gets the release if it
        // listens for one.
        pointer.Pressed = FindListener<IPointerPress>(target) ?? pointer.ClickTarget;
        pointer.Dragged = FindListener<IDrag>(target);
        Deliver<IPointerPress>(pointer.Pressed, pointer, static (listener, e) => listener.OnPointerPress(e));
        Deliver<IDragPrepare>(pointer.Dragged, pointer, static (listener, e) => listener.OnDragPrepare(e));
    }

    private static void Drag(PointerData pointer)
    {
        if (!pointer.Dragged.Alive())
            return;
        if (!pointer.IsDragging)
        {
            // Compares squares to spare the root: with a threshold of 8, a way of 5 and 6 pixels
            // gives 61, below 64, and is no drag yet. Once the drag has begun, this is not asked
            // again.
            if (Vector2.DistanceSquared(pointer.Position, pointer.PressPosition) < DragThreshold * DragThreshold)
                return;
            pointer.IsDragging = true;
            Deliver<IDragBegin>(pointer.Dragged, pointer, static (listener, e) => listener.OnDragBegin(e));
            // A list that moves takes the press away from its button, which can see by then that the list is dragged.
            if (pointer.Dragged != pointer.Pressed)
                EndPress(pointer);
        }
        Deliver<IDrag>(pointer.Dragged, pointer, static (listener, e) => listener.OnDrag(e));
    }

    private static void Release(PointerData pointer, bool canceled)
    {
        // Kept here because EndPress clears it. The click needs the same listener under the
        // pointer as at the press, and does not come if a drag of another object has already ended
        // the press.
        SceneObject? clicked = pointer.ClickTarget;
        EndPress(pointer);
        if (!canceled && clicked.Alive() && FindListener<IPointerClick>(pointer.Hit?.SceneObject) == clicked)
            Click(clicked, pointer);
        if (pointer.IsDragging)
            Deliver<IDragEnd>(pointer.Dragged, pointer, static (listener, e) => listener.OnDragEnd(e));
        // Reset after the calls above, so release, click and drag end listeners can still see that
        // it was a drag.
        pointer.IsDragging = false;
        pointer.Dragged = null;
    }

    private static void EndPress(PointerData pointer)
    {
        SceneObject? pressed = pointer.Pressed;
        // Cleared before the call, so a second EndPress for the same press finds nothing to
        // release.
        pointer.Pressed = pointer.ClickTarget = null;
        Deliver<IPointerRelease>(pressed, pointer, static (listener, e) => listener.OnPointerRelease(e));
    }

    private static void Scroll(Vector2 steps)
    {
        _mouse.ScrollDelta = steps;
        Deliver<IScroll>(FindListener<IScroll>(_mouse.Hit?.SceneObject), _mouse, static (listener, e) => listener.OnScroll(e));
        // The mouse data lives on, so the steps are taken back once the listeners have read them.
        _mouse.ScrollDelta = Vector2.Zero;
    }

    private static void StepKeys(InputState input)
    {
        if (Selected is not { } selected)
            return;
        // One direction per frame: if several keys were typed, the first in this order wins, Left
        // before Up, Right and Down.
        MoveDirection direction = input.WasKeyTyped(Key.Left) ? MoveDirection.Left
            : input.WasKeyTyped(Key.Up) ? MoveDirection.Up
            : input.WasKeyTyped(Key.Right) ? MoveDirection.Right
            : input.WasKeyTyped(Key.Down) ? MoveDirection.Down : MoveDirection.None;
        if (direction == MoveDirection.None)
            return;
        Vector2 vector = direction switch
        {
            MoveDirection.Left => -Vector2.UnitX,
            MoveDirection.Right => Vector2.UnitX,
            MoveDirection.Up => Vector2.UnitY,
            _ => -Vector2.UnitY,
        };
        DeliverTo(selected, new MoveEvent(direction, vector), static (IMove listener, MoveEvent e) => listener.OnMove(e));
    }

    private static void Deliver<T>(SceneObject target, Action<T> call) where T : class =>
        DeliverTo(target, call, static (T listener, Action<T> call) => call(listener));

    /// <summary>
    /// Calls each running component that is a T. The extra argument carries what the call needs, so
    /// callers can pass static lambdas that capture nothing. A listener that throws is logged and
    /// still counts as delivered, and the next ones get their turn.
    /// </summary>
    private static bool DeliverTo<T, TWith>(SceneObject? target, TWith with, Action<T, TWith> call) where T : class
    {
        if (!target.Alive())
            return false;
        bool delivered = false;
        // Listeners may add or remove components.
        for (int i = 0; i < target.Components.Count; i++)
        {
            Component component = target.Components[i];
            if (component is not T listener || !component.IsRunning)
                continue;
            delivered = true;
            try
            {
                call(listener, with);
            }
            catch (Exception error)
            {
                Log.Error($"{component.GetType().Name} on {target.Path} failed in {typeof(T).Name}: {error}");
            }
            // A listener may have destroyed the object, and its components are then not touched
            // again.
            if (!target.Alive())
                break;
        }
        return delivered;
    }

    /// <summary>
    /// Uses the same test as DeliverTo, so an object chosen by FindListener has a running component
    /// to call at that moment.
    /// </summary>
    private static bool Listens<T>(SceneObject target) where T : class
    {
        IReadOnlyList<Component> components = target.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is T && components[i].IsRunning)
                return true;
        }
        return false;
    }
}
