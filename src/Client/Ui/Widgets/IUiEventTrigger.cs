namespace ClientOnly.UI;

/// <summary>Takes listeners for what pointers do to a widget, from the host and from the scripts.</summary>
public interface IUiEventTrigger
{
    void onClickListener(Action? call);

    void onClickListener(ScriptFunction? call);

    void onDownListener(Action? call);

    void onDownListener(ScriptFunction? call);

    void onUpListener(Action? call);

    void onUpListener(ScriptFunction? call);

    void onLongPressListener(Action? call);

    void onLongPressListener(ScriptFunction? call);

    void onMoveListener(Action? call);

    void onMoveListener(ScriptFunction? call);

    void onEnterListener(Action? call);

    void onEnterListener(ScriptFunction? call);

    void onExitListener(Action? call);

    void onExitListener(ScriptFunction? call);
}
