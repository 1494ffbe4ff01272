#!/usr/bin/env python3
"""Checks how the folders below src/ use each other, and that screens draw text only with our controls.

The ground is a row: each folder includes only itself and those named before it. A feature may include the whole
ground, other features' services, and the screens of game_view and chat; its services include no screen. Screens
open each other by view name. Only src/client knows everything.
"""
import os
import re
import sys

GROUND = ['engine', 'platform', 'foundation', 'state', 'board', 'ui', 'http', 'game_records', 'net']
FEATURES = ['login', 'players', 'chat', 'game', 'game_view', 'analysis', 'live', 'problems', 'problems_versus',
            'records', 'hall', 'service_desk', 'telemetry']
SHARED_SCREENS = ['game_view', 'chat']
ROOT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', 'src')

# Qt's own text controls take a player's name for HTML; ours show it as typed.
BARE_TEXT = re.compile(r'^\s*(?:\w+\.)?(Text|Label|TextEdit|TextArea|TextField|TextInput|Button|ToolButton|TabButton|'
                       r'CheckBox|RadioButton|ComboBox|ItemDelegate|MenuItem|GroupBox)\s*\{', re.M)


def is_screen(path):
    """A feature keeps its screens in a folder view/, or in files ending in _view."""
    return '/view/' in path or re.search(r'_view\.(h|cpp)$', path) is not None


def include_error(source, target):
    here, there = source.split('/')[0], target.split('/')[0]
    if here == there or target.endswith('.pb.h') or here in ('client', 'app'):
        return None
    if there in GROUND:
        if here in GROUND and GROUND.index(there) > GROUND.index(here):
            return 'the ground folder %s includes %s, which comes after it' % (here, there)
        return None
    if there in FEATURES:
        if here in GROUND:
            return 'the ground includes the feature %s' % there
        if is_screen(target) and there not in SHARED_SCREENS:
            return "a screen of another feature is included; open it by its view name"
        if is_screen(target) and not is_screen(source) and here not in SHARED_SCREENS:
            return 'a service includes a screen'
    if there in ('client', 'app'):
        return 'only main() knows %s' % there
    return None


def main():
    errors = []
    for folder, _, names in os.walk(ROOT):
        for name in names:
            path = os.path.join(folder, name)
            source = os.path.relpath(path, ROOT)
            if name.endswith(('.h', '.cpp')) and not name.endswith(('_test.cpp', '_bench.cpp')):
                text = open(path, encoding='utf8').read()
                for match in re.finditer(r'^#include "([^"]+/[^"]+)"', text, re.M):
                    error = include_error(source, match.group(1))
                    if error:
                        errors.append('src/%s: %s (%s)' % (source, error, match.group(1)))
            elif name.endswith('.qml') and not source.startswith('ui/'):
                for match in BARE_TEXT.finditer(open(path, encoding='utf8').read()):
                    errors.append('src/%s: a bare %s; use the control of Client.Kit' % (source, match.group(1)))
    print(*sorted(set(errors)), sep='\n', end='\n' if errors else '')
    sys.exit(bool(errors))


if __name__ == '__main__':
    main()
